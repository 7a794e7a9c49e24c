#include <algorithm>
#include <memory>
#include <optional>

#include "host/Host.h"
#include "host/Offers.h"
#include "host/Services.h"
#include "host/Tuning.h"

namespace host {

namespace {

constexpr const char* FIRST = "first_payment";
constexpr const char* MORE = "money";
constexpr const char* IN_ROUNDS = "ev_sitngo_nrounds";
constexpr const char* NAMES[] = {FIRST, MORE, Milestones::PROMOTION, IN_ROUNDS};

rt::Ref<rt::Map> actionOf(const char* name, const Calendar::Span& span, const rt::Ref<rt::Map>& config) {
  return rt::map({{"ident", name},
                  {"status", 1},
                  {"interval", rt::list({span.from, span.till})},
                  {"config", config},
                  {"data", rt::map()}});
}

// What runs for each player, beside his own offers.
class Promotions {
 public:
  explicit Promotions(Host& host) : host_(host) {}

  void tellAtStart(const Player& player, rt::Map& start) const {
    start.set("first_payment_bonus", tuning::FIRST_PAYMENT);
    auto actions = rt::list();
    for (const char* name : NAMES) {
      if (const auto span = spanFor(player, name))
        actions->items.emplace_back(actionOf(name, *span, configOf(player, name)));
    }
    start["_sys"].map()->set("actions", actions);
  }

  void onBorder(const std::string& name, bool hasStarted) {
    for (const char* known : NAMES) {
      if (name != known) continue;
      if (hasStarted) begun_[name] = *host_.world.calendar.span(name);
      if (!hasStarted) ended_[name] = Calendar::now();
      for (const Player* player : host_.players.guests()) {
        if (!hasStarted || spanFor(*player, known)) tell(*player, known, hasStarted);
      }
    }
  }

  // An evening pack has come to the player or left him, which decides whether he gets the weekend's prices.
  void consider(const Player& player) {
    if (host_.world.calendar.isRunning(MORE)) tell(player, MORE, spanFor(player, MORE).has_value());
  }

  // Also for a while after its end, since paying takes its time.
  double multiplier(const Player& player, std::string_view name) const {
    const double times = name == FIRST ? tuning::FIRST_PAYMENT : name == MORE ? tuning::WEEKEND : 1;
    const auto ended = ended_.find(name);
    const bool wasRunning = ended != ended_.end() && Calendar::now() < ended->second + tuning::PAYING_TAKES;
    const bool isLate =
        name == FIRST && !hasPaid(player) && Calendar::now() < firstDay(player).till + tuning::PAYING_TAKES;
    return spanFor(player, name) || wasRunning || (isLate && host_.world.isAtHome) ? times : 1;
  }

 private:
  static bool hasPaid(const Player& player) { return player.count("cash_paid") > 0; }
  static Calendar::Span firstDay(const Player& player) {
    const int64_t first = player.noted("visits", "first");
    return {first, first + Calendar::DAY};
  }

  std::optional<Calendar::Span> spanFor(const Player& player, std::string_view name) const {
    if (name == FIRST && hasPaid(player)) return {};
    if (name == MORE && hasEveningPack(host_.world, player)) return {};
    if (name == IN_ROUNDS && host_.world.isAtHome && Calendar::now() < firstDay(player).till) return {};
    if (const Calendar::Span* span = host_.world.calendar.span(name)) return *span;
    const bool isNew = name == FIRST && host_.world.isAtHome && Calendar::now() < firstDay(player).till;
    return isNew ? std::optional(firstDay(player)) : std::nullopt;
  }

  // The lobby's header shows what money brings, so it needs no row.
  rt::Ref<rt::Map> configOf(const Player& player, std::string_view name) const {
    if (name == IN_ROUNDS) {
      const int64_t round = std::max<int64_t>(player.noted("ladder", "round"), 1);
      return rt::map({{"namespace", "ladder"},
                      {"icon_ident", "crown"},
                      {"bg_ident", "crown"},
                      {"round", round},
                      {"newbie", round == 1},
                      {"once", true}});
    }
    if (name == Milestones::PROMOTION) {
      rt::Ref<rt::Map> state = host_.world.milestones.state();
      state->set("icon_ident", "milestone");
      state->set("bg_ident", "milestone");
      return state;
    }
    return rt::map({{"multiplier", name == FIRST ? tuning::FIRST_PAYMENT : tuning::WEEKEND}, {"show_banner", false}});
  }

  void tell(const Player& player, const char* name, bool isStarted) {
    if (!player.session) return;
    player.session->send(rt::map({{"name", "social_action_border"},
                                  {"started", isStarted},
                                  {"action", actionOf(name, begun_[name], configOf(player, name))}}));
  }

  Host& host_;
  std::map<std::string, Calendar::Span, std::less<>> begun_;
  std::map<std::string, int64_t, std::less<>> ended_;
};

}  // namespace

void servePromotions(Host& host) {
  auto promotions = std::make_shared<Promotions>(host);
  Calendar& calendar = host.world.calendar;
  calendar.plan(MORE, Calendar::FRIDAY, 3, tuning::WEEKEND_BEGINS);
  calendar.plan(Milestones::PROMOTION, Calendar::MONDAY, 7);
  calendar.plan(IN_ROUNDS, Calendar::MONDAY, 4);
  calendar.onBorder.push_back(
      [promotions](const std::string& name, bool hasStarted) { promotions->onBorder(name, hasStarted); });
  calendar.onNewDay.push_back([promotions, &host](int64_t) {
    for (const Player* player : host.players.guests()) promotions->consider(*player);
  });
  host.world.onStart.push_back(
      [promotions](const Player& player, rt::Map& start) { promotions->tellAtStart(player, start); });
  host.onPurchase.push_back([promotions](const Player& player, int) { promotions->consider(player); });
  host.multiplier = [promotions](const Player& player, std::string_view name) {
    return promotions->multiplier(player, name);
  };
}

}  // namespace host
