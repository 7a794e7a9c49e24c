#include "host/Host.h"
#include "benchmarks/Bench.h"
#include "runtime/Json.h"

FIGURES(host) {
  rt::FakeClock clock;
  rt::Loop& loop = rt::Loop::get();
  loop.setClock(&clock);
  {
    // A client among five opponents. It checks or folds, and each message is written out for it.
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
    say(rt::map({{"name", "room_enter"}, {"room", "2h"}, {"no_join_lobby", 1}}));
    say(rt::map({{"name", "table_enter"}, {"table", "22-0"}, {"enter_chips", 10000}}));
    const host::PokerTable& game = session->table->game();
    auto playHand = [&] {
      for (int64_t hand = game.handNumber(); game.handNumber() == hand;) {
        loop.advance(500);
        if (auto next = std::exchange(answer, nullptr)) say(next);
      }
    };
    bench::rate("host.hands", "hands/s", 1, playHand);
    bench::instructions("host.hand", playHand, 100);
  }
  loop.setClock(nullptr);
}
