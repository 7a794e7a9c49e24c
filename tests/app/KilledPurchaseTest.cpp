#include "device/modules/PlayMoney.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Bank.h"
#include "tests/app/KillTest.h"

using device::PlayMoney;

// Program, host or both die at any moment between the payment and its end. The chips come once.
class KilledPurchaseTest : public KillTest {
 protected:
  KilledPurchaseTest() { PlayMoney::open(""); }
  ~KilledPurchaseTest() override {
    quit();
    PlayMoney::mode = PlayMoney::Mode::Closed;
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
      die(static_cast<Victim>(turns / 3 % VICTIMS));
      expected += 55000;
      EXPECT_TRUE(wait([&] { return chips() == expected && PlayMoney::unfinished().empty(); }, 90))
          << chips() << " of " << expected << ", unfinished " << PlayMoney::unfinished().size();
      pass(5000);
      EXPECT_EQ(chips(), expected);
    }
  }
}
