#include "host/Offers.h"

#include <algorithm>

#include "host/Host.h"
#include "host/Services.h"
#include "host/Tuning.h"

namespace host {

namespace {

// Announcements
constexpr int MESSAGE = 43;
constexpr int OFFER = 54;
constexpr int OFFER_COMPLETE = 55;

// Offers
constexpr int FOR_MONEY = 1;
constexpr int TASK = 2;
constexpr int ACTIVE = 1;
constexpr int USED = 2;

constexpr const char* OFFER_NOTES = "offers";
constexpr const char* HANDS = "matches";

rt::Ref<rt::Map> offer(const std::string& ident, int type, int64_t number) {
  return rt::map({{"id", ident + std::to_string(number)},
                  {"ident", ident},
                  {"type", type},
                  {"state", ACTIVE},
                  {"icon_ident", ident},
                  {"bg_ident", ident}});
}

rt::Value condition(int64_t hands) { return rt::list({rt::list({"user.matches", ">=", hands})}); }

std::vector<rt::Value> tasksOf(const World& world, const Player& player) {
  std::vector<rt::Value> tasks = world.announcements.of(player)->items;
  std::erase_if(tasks, [](const rt::Value& news) {
    return news["type"].toInt() != OFFER || news["data"]["type"].toInt() != TASK;
  });
  return tasks;
}

// What a player at home finds when he comes.
void greet(World& world, Player& player) {
  auto isNew = [&player](const char* note, int64_t value) {
    if (player.noted(OFFER_NOTES, note) == value) return false;
    player.notesOf(OFFER_NOTES).set(note, value);
    return true;
  };
  if (isNew("welcome", 1)) sendWelcome(world, player);
  if (tasksOf(world, player).empty() && isNew("task", Calendar::today())) offerTask(world, player);
  const bool isFirstDayOver = Calendar::now() >= player.noted("visits", "first") + Calendar::DAY;
  if (isFirstDayOver && isNew("evening", 1)) offerEveningPack(world, player);
}

}  // namespace

void sendWelcome(World& world, Player& player) {
  auto bank = rt::map({{"name", "bank"}, {"currency", "coins"}, {"close_on_click", true}});
  world.announcements.tell(player, {.type = MESSAGE,
                                    .data = rt::map({{"ident", "welcome"},
                                                     {"icon_ident", "welcome"},
                                                     {"l10n_hash", rt::map({{"chips", tuning::START.chips}})},
                                                     {"buttons", rt::list({bank})},
                                                     {"close_button", true},
                                                     {"remove_on_close", true}})});
}

void offerTask(World& world, Player& player) {
  const int64_t played = player.count(HANDS);
  auto task = offer("task", TASK, Calendar::now());
  task->set("cond_start", condition(played));
  task->set("cond_apply", condition(played + tuning::TASK_HANDS));
  task->set("changes", tuning::TASK_REWARD.record());
  world.announcements.tell(player, {.type = OFFER, .data = task, .days = 1});
}

void offerEveningPack(World& world, Player& player) {
  auto pack = offer("evening", FOR_MONEY, Calendar::now());
  pack->set("show_banner", false);  // the lobby's header shows it
  pack->set("reward_items",
            rt::list({rt::map({{"price", tuning::EVENING_PRICE}, {"reward", tuning::EVENING_PACK.record()}})}));
  world.announcements.tell(player, {.type = OFFER, .data = pack, .days = 2});
}

bool hasEveningPack(const World& world, const Player& player) {
  return std::ranges::any_of(world.announcements.of(player)->items, [](const rt::Value& news) {
    return news["type"].toInt() == OFFER && news["data"]["type"].toInt() == FOR_MONEY;
  });
}

// The note lies beside the announcement that pays, so no task is ever paid twice.
void checkTasks(World& world, Player& player) {
  for (const rt::Value& task : tasksOf(world, player)) {
    const rt::Value& data = task["data"];
    if (player.count(HANDS) < data["cond_apply"].at(0).at(2).toNumber()) continue;
    if (player.notesOf(OFFER_NOTES)["done"] != data["id"]) {
      player.notesOf(OFFER_NOTES).set("done", data["id"]);
      auto done = rt::map();
      for (const auto& entry : *data.map()) done->set(entry.key, entry.value);
      done->set("state", USED);
      world.announcements.tell(player, {.type = OFFER_COMPLETE,
                                        .data = done,
                                        .pay = Balance::from(data["changes"]),
                                        .reason = Reason::OfferFulfilled});
    }
    world.announcements.withdraw(player, task["id"].toText());
  }
}

void serveOffers(Host& host) {
  host.web.on("/bonus/offer/check", [&host](Player& player, const WebRequest&) {
    checkTasks(host.world, player);
    return rt::map();
  });
  if (!host.world.isAtHome) return;
  host.world.onStart.push_back([&host](Player& player, rt::Map&) { greet(host.world, player); });
  host.world.calendar.onNewDay.push_back([&host](int64_t) {
    for (const rt::Ref<Session>& session : std::vector(host.game.sessions())) greet(host.world, *session->player);
  });
}

}  // namespace host
