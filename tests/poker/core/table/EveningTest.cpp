#include <random>
#include <set>

#include "poker/data/table/JumpStateCollectionData.h"
#include "tests/poker/core/table/TableTest.h"

namespace {

using namespace poker;

// Somebody who plays, and a screen that takes its time, both by chance.
class EveningTest : public TableTest {
 protected:
  void begin(uint32_t seed) {
    chance = std::mt19937(seed);
    enterTable();
    if (HasFatalFailure()) return;
    screen().answer = [this](const char* what) {
      if (what == std::string_view("endGame")) ++hands;
      return animation();
    };
  }

  // Asked for by name, they play for long.
  static bool isLong() { return GTEST_FLAG_GET(filter).find("Evening") != std::string::npos; }

  bool once(int in) { return std::uniform_int_distribution(1, in)(chance) == 1; }
  double between(double least, double most) { return std::uniform_real_distribution(least, most)(chance); }

  rt::Ref<Lock> animation() {
    if (once(2)) return nullptr;
    auto lock = rt::make<Lock>("animation");
    if (once(4)) {
      lock->release_();
    } else if (once(6)) {
      lock->completion();  // a view that has gone
    } else {
      loop.after(once(100) ? 10000 : between(0, 1000), [end = lock->completion()] { end(); });
    }
    return lock;
  }

  void act() {
    if (!me()) return;
    rt::Ref<TableManager> held(&model().tableManager());  // the loop would
    rt::Ref<Mover> mover(&model().mover());
    TableManager& manager = *held;
    if (me()->isReserved() || (me()->isPlayer() && me()->cash() == 0 && !me()->isPlayerInGame())) {
      manager.continueGame(between(service->table()->minBuyin(), service->table()->maxBuyin()));
    } else if (me()->isWatcher()) {
      if (once(5)) manager.sitDown(0, service->table()->maxBuyin());
    } else if (me()->paused()) {
      if (once(5)) manager.resumeGame();
    } else if (screen().menu) {
      choose();
    } else if (once(400)) {
      manager.pauseGame();
    } else if (once(800)) {
      manager.standUp();
    } else if (once(50)) {
      manager.setAutoCash(once(2));
      if (manager.destroyed()) return;
      manager.setRebuyValueRequested(service->table()->maxBuyin());
    }
  }

  void choose() {
    rt::Ref<MoveStartData> menu = screen().menu;
    if (menu->type() == MoveStartData::PASSIVE_MENU) {
      if (!once(20)) return;
      auto ahead = rt::make<SendMoveData>();
      ahead->automatic = true;
      ahead->type = once(2) ? Move::CALL : Move::CHECK;
      ahead->value = menu->menuCallValue();
      ahead->checkFold = once(2);
      model().mover().sendFinishMove(ahead);
      return;
    }
    if (!once(4)) return;
    if (once(20)) {
      screen().menu = nullptr;  // he lets his time run out
    } else if (menu->allows(Move::RAISE) && once(4)) {
      move(Move::RAISE, once(5) ? menu->raiseMax() : menu->raiseMin());
    } else {
      for (const char* type : {Move::CHECK, Move::CALL, Move::SHOW}) {
        if (menu->allows(type)) return move(type);
      }
    }
  }

  // What can happen to a phone at any time.
  void disturb() {
    if (once(300)) host.game.dropAll();
    if (once(600)) {
      isAway = true;
      core::External::call(core::External::APP_BACKGROUND);
      loop.after(60000, [this] {
        isAway = false;
        core::External::call(core::External::APP_FOREGROUND);
      });
    }
    if (once(600) && game().jumpState()->current()->allow()) game().jumpState()->current()->request_jump();
  }

  // To any table, when he has none and isn't on his way.
  void comeBack() {
    if (service->game()->opened() || loop.now() < triedAt + 15000) return;
    triedAt = loop.now();
    play(service->tables()->calculateBestBlind());
  }

  // Plays so many hands; compares with the host in every quiet moment.
  void playHands(int count) {
    int comparisons = 0;
    for (int last = hands + count; hands < last && !HasFailure();) {
      int before = hands;
      ASSERT_TRUE(eventually(
          [&] {
            if (isQuiet()) {
              expectAsHost();
              ++comparisons;
            }
            if (service->game()->readyForJump() && !isAway) {
              act();
              disturb();
            }
            if (!isAway) comeBack();
            return HasFailure() || hands > before;
          },
          between(50, 1500)))
          << "No hand after " << before;
    }
    EXPECT_GT(comparisons, count);
  }

  int hands = 0;        // that have been shown to the end
  bool isAway = false;  // the program is in the background
  int64_t triedAt = 0;  // to come back to a table
  std::mt19937 chance;
};

class Evening : public EveningTest, public testing::WithParamInterface<uint32_t> {};

TEST_P(Evening, ShowsWhatTheHostKnows) {
  if (!isLong() && GetParam() > 1) GTEST_SKIP();
  begin(GetParam());
  playHands(isLong() ? 200 : 5);
}

INSTANTIATE_TEST_SUITE_P(Seeds, Evening, testing::Range(1u, 21u));

// Whatever the screen is just told, it may close the table; the next one plays.
TEST_F(EveningTest, TheTableCanBeClosedFromInsideOfEverything) {
  begin(1);
  if (HasFatalFailure()) return;
  std::set<std::string> closedBy;
  bool stays = false;
  screen().answer = [&](const char* what) -> rt::Ref<Lock> {
    if (!stays && service->game()->readyForJump() && closedBy.insert(what).second) service->game()->closeGame();
    return nullptr;
  };
  for (size_t count = 1, least = isLong() ? 25 : 12; count <= least && !HasFailure(); ++count) {
    EXPECT_TRUE(eventually(
        [&] {
          if (service->game()->readyForJump()) act();
          comeBack();
          return closedBy.size() >= count;
        },
        200))
        << count;
  }
  stays = true;
  EXPECT_TRUE(eventually([&] { return comeBack(), service->game()->opened(); }));
}

// Whatever a server says in place of a message of the table, the next hand is played.
TEST_F(EveningTest, OddMessagesEndNoGame) {
  begin(2);
  if (HasFatalFailure()) return;
  const char* names[] = {"game_started",       "game_end",
                         "table_user_update",  "table_user_entered",
                         "table_user_left",    "table_satdown",
                         "game_cash_set",      "game_player_paused",
                         "game_move_finished", "game_round_finished",
                         "game_round_started", "game_show_player_cards",
                         "room_sitngo_result", "game_hand_equity_update"};
  const char* keys[] = {"id",         "client",      "cash",   "place",    "players", "wins",
                        "pots",       "winners",     "cards",  "my_hand",  "round",   "pot_info",
                        "return_pot", "table_cards", "type",   "value",    "hand",    "user",
                        "descr",      "allin_mode",  "pot_id", "game_idx", "rewards", "users_update"};
  std::function<rt::Value(int)> anything = [&](int depth) -> rt::Value {
    switch (std::uniform_int_distribution(0, depth > 0 ? 7 : 5)(chance)) {
      case 0:
        return nullptr;
      case 1:
        return once(2);
      case 2:
        return std::uniform_int_distribution(-2, 60)(chance);
      case 3:
        return 1e300;
      case 4:
        return "word";
      case 5:
        return universe().proxy()->cid();
      case 6: {
        auto list = rt::list();
        for (int i = 0; i < 3; ++i) list->items.push_back(anything(depth - 1));
        return list;
      }
      default: {
        auto map = rt::map();
        for (int i = 0; i < 6; ++i)
          map->set(keys[std::uniform_int_distribution<size_t>(0, std::size(keys) - 1)(chance)], anything(depth - 1));
        return map;
      }
    }
  };
  for (int i = 0; i < 300; ++i) {
    rt::Value message = anything(4);
    if (!message.map()) continue;
    message.map()->set("name", names[std::uniform_int_distribution<size_t>(0, std::size(names) - 1)(chance)]);
    for (const auto& session : host.game.sessions()) session->send(message);
    loop.advance(100);
    settle();
    if (service->game()->opened()) continue;
    play(service->tables()->calculateBestBlind());
    ASSERT_TRUE(eventually([&] { return service->game()->opened(); }));
  }
  takeUncaught();
  service->game()->closeGame();
  play(service->tables()->calculateBestBlind());
  ASSERT_TRUE(eventually([&] { return service->game()->opened(); }));
  for (int last = hands + 2; hands < last;) {
    ASSERT_TRUE(eventually(
        [&, before = hands] {
          if (service->game()->readyForJump()) act();
          return hands > before;
        },
        500));
  }
}

}  // namespace
