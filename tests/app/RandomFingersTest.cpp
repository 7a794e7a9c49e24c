#include <random>

#include "core/external/External.h"
#include "poker/mobile/I.h"
#include "tests/app/Phone.h"
#include "ui/core/dpi.h"

// Somebody who taps, swipes and presses whatever there is, while the world around him breaks. Whatever he has done, a
// few calm seconds later he can sit down and play.
class RandomFingersTest : public PhoneTest {
 protected:
  int below(int limit) { return static_cast<int>(chance() % static_cast<uint32_t>(limit)); }
  bool once(int in) { return below(in) == 0; }

  void touch() {
    rt::Stage& stage = *window->stage();
    const int fingers = once(10) ? 2 : 1;
    const double way = once(4) ? 400 : 0;
    rt::Point at[2];
    rt::Point by[2];
    const double dx = below(200) / 100.0 - 1;
    const double dy = below(200) / 100.0 - 1;
    for (int i = 0; i < fingers; ++i) {
      at[i] = {static_cast<double>(below(960)), static_cast<double>(below(640))};
      by[i] = {way * dx, way * dy};
      stage.touchBegin(i, at[i].x, at[i].y);
    }
    const int steps = way > 0 ? 1 + below(12) : 0;
    for (int step = 1; step <= steps; ++step) {
      pass(20);
      for (int i = 0; i < fingers; ++i) {
        stage.touchMove(i, at[i].x + by[i].x * step / steps, at[i].y + by[i].y * step / steps);
      }
    }
    pass(once(8) ? 700 : 20);
    for (int i = 0; i < fingers; ++i) stage.touchEnd(i, at[i].x + by[i].x, at[i].y + by[i].y);
    pass(20 + below(once(10) ? 5000 : 200));
  }

  void disturb() {
    switch (below(5)) {
      case 0:
        return host.game.dropAll();
      case 1:
        core::External::call(core::External::APP_BACKGROUND);
        pass(below(60000));
        core::External::call(core::External::APP_FOREGROUND);
        return;
      case 2:
        return window->gpuLayer()->loseContext();
      case 3:
        host.game.isSilent = true;
        pass(below(20000));
        host.game.isSilent = false;
        return;
      default:
        return player->key("back");
    }
  }

  // He leaves what he has opened, and begins again where he has ended the program.
  bool canPlay() {
    constexpr const char* TABLE = "settings";
    constexpr int ENDED = 25;  // looks without a game or the sign of one
    int nothing = 0;
    for (int i = 0; i < 600; ++i) {
      pass(200);
      nothing = poker::I::poker || root->loadScreen()->parent() ? 0 : nothing + 1;
      if (nothing == ENDED) {
        quit();
        start();
      }
      if (sees(TABLE)) return true;
      if (sees(GUEST)) player->tap(GUEST);
      if (sees(LOBBY)) {
        player->tap(LOBBY);
      } else if (i % 10 == 9) {
        if (root->loadScreen()->parent()) {
          player->touch(240, 160);
        } else {
          player->key("back");
          if (sees("cancel")) player->tap("cancel");
        }
      }
    }
    return false;
  }

  std::mt19937 chance;
};

TEST_F(RandomFingersTest, LeaveAGameThatCanBePlayed) {
  const char* wanted = std::getenv("TOUCHES");
  const char* from = std::getenv("SEED");
  const int touches = wanted ? std::atoi(wanted) : 120;
  const uint32_t seed = from ? static_cast<uint32_t>(std::atoi(from)) : 5;
  constexpr int CALM = 60;  // touches between two looks
  chance.seed(seed);
  start();
  expectLobby();
  for (int i = 1; i <= touches && !HasFailure(); ++i) {
    SCOPED_TRACE("touch " + std::to_string(i) + " of seed " + std::to_string(seed));
    touch();
    if (once(50)) disturb();
    if (i % CALM != 0) continue;
    ASSERT_TRUE(canPlay());
  }
}
