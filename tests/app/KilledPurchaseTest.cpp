#include "device/modules/PlayMoney.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMobilePoker.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Bank.h"
#include "tests/app/PhoneAside.h"

using device::PlayMoney;

// Program, host or both die at any moment between the payment and its end. The chips come once.
class KilledPurchaseTest : public PhoneAsideTest {
 protected:
  KilledPurchaseTest() { PlayMoney::open(""); }
  ~KilledPurchaseTest() override {
    quit();
    PlayMoney::mode = PlayMoney::Mode::Closed;
  }

  static bool isReady() { return poker::I::poker && poker::I::poker->ready(); }
  static double chips() { return isReady() ? poker::Service::core().me()->money()->chips() : 0; }
  void play() {
    startUnseen();
    ASSERT_TRUE(wait([this] { return isReady() || sees(GUEST); }));
    if (!isReady()) player->tap(GUEST);
    ASSERT_TRUE(wait(isReady));
  }

  // Until so many turns after the store has the money.
  void buy(int turns) {
    poker::I::view->show(poker::ShowBank{});
    ASSERT_TRUE(wait([this] { return sees("55K"); }, 20));
    pass(300);
    player->tap("55K");
    bool isPaid = false;
    for (int i = 0; i < 2000 && turns > 0; ++i) {
      if (!turn()) advance(20);
      isPaid = isPaid || !PlayMoney::unfinished().empty();
      if (isPaid) --turns;
    }
    ASSERT_TRUE(isPaid);
  }

  void die(int who) {
    enum { PROGRAM, HOST, BOTH };
    if (who != PROGRAM) aside.kill();
    if (who != HOST) quit();
    pass(1000);
    if (who != PROGRAM) {
      ASSERT_TRUE(aside.start(clock.now()));
    }
    if (who != HOST) play();
  }
};

TEST_F(KilledPurchaseTest, PaysOnce) {
  for (const char* profile : {"ios", "android", "amazon"}) {
    quit();
    use(profile, std::string_view(profile) == "ios" ? Edition::Messenger : Edition::Standard);
    play();
    double expected = chips();
    for (int turns = 1; turns < 28 && !HasFailure(); turns += 3) {
      SCOPED_TRACE(std::string(profile) + ", " + std::to_string(turns) + " turns");
      buy(turns);
      die(turns / 3 % 3);
      expected += 55000;
      EXPECT_TRUE(wait([&] { return chips() == expected && PlayMoney::unfinished().empty(); }, 90))
          << chips() << " of " << expected << ", unfinished " << PlayMoney::unfinished().size();
      pass(5000);
      EXPECT_EQ(chips(), expected);
    }
  }
}
