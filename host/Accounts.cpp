#include <algorithm>

#include "host/Host.h"
#include "host/Services.h"
#include "host/Tuning.h"
#include "runtime/Text.h"

namespace host {

namespace {

rt::Value recordOf(const TableGroup& group, RoomType type) {
  const TableRules& rules = group.rules;
  auto record = rt::map({{"id", group.id},
                         {"ident", group.ident},
                         {"type", group.type},
                         {"tables_count", group.tables},
                         {"max_players", rules.seats},
                         {"small_blind", rules.smallBlind},
                         {"min_buyin", rules.minBuyIn},
                         {"max_buyin", rules.maxBuyIn}});
  if (type == RoomType::SitAndGo) {
    record->set("player_stack", group.tournament.stack);
    record->set("blinds_raise_timeout", group.tournament.blindsTime);
    auto award = rt::list();
    for (double share : group.tournament.award) award->items.emplace_back(share);
    record->set("award", award);
  }
  return record;
}

rt::Value roomsFor(Host& host, const Player& player) {
  constexpr int CHIPS = 3;
  auto groups = rt::list();
  for (const RoomGroup& group : catalogue()) {
    auto tables = rt::list();
    for (const TableGroup& kind : group.tables) tables->items.push_back(recordOf(kind, group.type));
    auto rooms = rt::list();
    for (auto& room : host.world.rooms) {
      if (&room->group != &group) continue;
      rooms->items.emplace_back(rt::map({{"id", room->id},
                                         {"backend", room->server},
                                         {"idx", 0},
                                         {"poker_type", static_cast<int>(room->game)},
                                         {"currency", CHIPS}}));
    }
    groups->items.emplace_back(rt::map({{"id", group.id},
                                        {"ident", group.ident},
                                        {"type", static_cast<int>(group.type)},
                                        {"rang", group.rang},
                                        {"tgroups", tables},
                                        {"rooms", rooms}}));
  }
  auto backends = rt::list({host.game.backend()});
  for (const GameHost& server : host.more) backends->items.push_back(server.backend());
  return rt::map({{"backends", backends},
                  {"room", host.world.roomFor(player).id},
                  {"total_players_cnt", host.game.sessions().size()},
                  {"groups", groups}});
}

rt::Value start(Host& host, Player& player) {
  host.world.help(player);
  const TableRules common = catalogue()[1].tables[0].rules;
  const TableRules fast = catalogue()[1].tables.back().rules;
  auto system = rt::map();
  if (player.session && player.session->table) {
    system->set("conn_recovery", rt::map({{"backend", player.session->room->server},
                                          {"room", player.session->room->id},
                                          {"table", player.session->table->id}}));
  }
  auto start = rt::map({{"now", Calendar::now()},
                        {"monetary", rt::map({{"chip_cost", 0.001}, {"respect_cost", 1}, {"solvency", rt::list()}})},
                        {"reserve", rt::map({{"timeout", common.reserveLimit}})},
                        {"time_for_move", rt::map({{"s", common.moveTime}, {"f", fast.moveTime}})},
                        {"time_for_muck", rt::map({{"s", common.muckTime}, {"f", fast.muckTime}})},
                        {"pause_timeout", common.pauseLimit},
                        {"table_idx_style", 1},
                        {"room_lobby", 1},
                        {"user_level_coeff", rt::list({0, 0.25})},  // one stack isn't all that somebody owns
                        {"sitngo", rt::map({{"enter_koef", tuning::SIT_AND_GO_FEE}})},
                        {"ask_chips_value", 0},
                        {"move_presets", rt::map({{"show", 5}, {"delay", 20}})},  // seconds
                        {"vip", rt::map()},
                        {"rooms", roomsFor(host, player)},
                        {"_sys", system}});
  host.world.arrive(player, *start);
  return start;
}

}  // namespace

void serveAccounts(Host& host) {
  host.web.on("/social/start", [&host](Player& player, const WebRequest&) { return start(host, player); });

  host.web.on("/social/clientstorage/get", [](Player& player, const WebRequest&) {
    return rt::map({{"data", rt::fromValue<std::string>((*player.notes)["clientstorage"])}});
  });
  host.web.on("/social/clientstorage/set", [&host](Player& player, const WebRequest& request) {
    player.notes->set("clientstorage", request.field("data"));
    host.players.save(player);
    return rt::map();
  });

  // Ids are joined by commas. What is gone already is no error: the answer to the first request may have been lost.
  host.web.on("/notification/remove", [&host](Player& player, const WebRequest& request) {
    const std::string ids = request.field("ids");
    for (std::string_view rest = ids; !rest.empty();) host.world.announcements.remove(player, rt::cutPart(rest, ','));
    return rt::map();
  });
  host.web.on("/notification/apply", [&host](Player& player, const WebRequest& request) {
    host.world.announcements.apply(player, request.field("id"));
    return rt::map();
  });

  host.web.on("/user/info", [&host](Player&, const WebRequest& request) -> rt::Value {
    const Player* asked = host.players.withId(request.field("id"));
    return asked ? rt::map({{"user", asked->account()}}) : WebHost::refusal("arg.invalid.id");
  });
  host.web.on("/user/export", [&host](Player&, const WebRequest& request) {
    return rt::map({{"users", host.players.users(request.field("users"))}});
  });
  host.web.on("/user/mychips", [](Player& player, const WebRequest&) { return rt::map({{"chips", player.chips}}); });
}

}  // namespace host
