#include <random>

#include "host/poker/Hand.h"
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
    screen().answer = [this](const char*) { return animation(); };
  }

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
    TableManager& manager = model().tableManager();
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

  // Plays so many hands; compares with the host in every quiet moment.
  void playHands(int64_t count) {
    int64_t last = hostTable().game().handNumber() + count;
    int comparisons = 0;
    while (hostTable().game().handNumber() < last && !HasFailure()) {
      int64_t before = hostTable().game().handNumber();
      ASSERT_TRUE(eventually(
          [&] {
            act();
            if (isQuiet()) {
              expectAsHost();
              ++comparisons;
            }
            return HasFailure() || hostTable().game().handNumber() > before;
          },
          between(50, 300)))
          << "No hand after " << before;
    }
    EXPECT_GT(comparisons, count);
  }

  std::mt19937 chance;
};

class Evening : public EveningTest, public testing::WithParamInterface<uint32_t> {};

// Asked for by name it plays for long, else a few hands.
TEST_P(Evening, ShowsWhatTheHostKnows) {
  bool isLong = GTEST_FLAG_GET(filter).find("Evening") != std::string::npos;
  if (!isLong && GetParam() > 1) GTEST_SKIP();
  begin(GetParam());
  playHands(isLong ? 200 : 15);
}

INSTANTIATE_TEST_SUITE_P(Seeds, Evening, testing::Range(1u, 21u));

}  // namespace
