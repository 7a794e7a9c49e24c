#include "host/Host.h"
#include "benchmarks/Bench.h"
#include "runtime/Json.h"

namespace {

// Plays hands as a client among up to six bots. It checks or folds, and each message is serialised for it.
void playHands(const char* room, const char* table, const char* hands, const char* hand) {
  rt::Loop& loop = rt::Loop::get();
  host::Host host({.seed = 7});
  rt::Ref<rt::Map> answer;
  size_t bytes = 0;
  auto session = host.visit(host.players.add("Ann"), [&](const rt::Value& message) {
    bytes += rt::writeJson(message).size();
    const std::string& name = *message["name"].text();
    if (name == "game_start_move" && message["id"].toText() == "v1") {
      answer = rt::map({{"name", "game_finish_move"}, {"type", message["allowed"].toInt() & 2 ? 2 : 1}});
    } else if (name == "game_end") {
      answer = rt::map({{"name", "game_ended"}});
    }
  });
  auto say = [&](const rt::Value& message) { host.game.receive(*session, message); };
  say(rt::map({{"name", "room_enter"}, {"room", room}, {"no_join_lobby", 1}}));
  say(rt::map({{"name", "table_enter"}, {"table", table}, {"enter_chips", 10000}}));
  const host::PokerTable& game = session->table->game();
  auto playHand = [&] {
    for (int64_t number = game.handNumber(); game.handNumber() == number;) {
      loop.advance(500);
      if (auto next = std::exchange(answer, nullptr)) say(next);
    }
  };
  bench::rate(hands, "hands/s", 1, playHand);
  bench::instructions(hand, playHand, 100);
}

}  // namespace

FIGURES(host) {
  rt::FakeClock clock;
  rt::Loop::get().setClock(&clock);
  playHands("2h", "22-0", "host.hands", "host.hand");
  playHands("2o", "22-0", "host.omahaHands", "host.omahaHand");
  rt::Loop::get().setClock(nullptr);
}
