#include "device/modules/PlayMoney.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Bank.h"
#include "tests/app/Phone.h"

// What the player sees in the bank is what he gets, from a promotion's beginning to its end.
class HostPromotionsTest : public PhoneTest {
 protected:
  ~HostPromotionsTest() override { device::PlayMoney::mode = device::PlayMoney::Mode::Closed; }
  void openBank() {
    device::PlayMoney::open("");
    start();
    expectLobby();
    poker::I::view->show(poker::ShowBank{});
    EXPECT_TRUE(wait([this] { return sees("55K"); }, 20));
  }
  void buy(const char* shown, int64_t chips) {
    pass(1000);
    const int64_t before = me().chips;
    player->tap(shown);
    EXPECT_TRUE(wait([&] { return me().chips == before + chips; }, 10)) << me().chips - before;
  }
};

TEST_F(HostPromotionsTest, TheFirstPaymentBringsTwiceAsMuch) {
  openBank();
  host.world.calendar.start("first_payment", 3600);
  ASSERT_TRUE(wait([this] { return sees("110K"); }, 10));
  pass(1000);
  look("first_payment");
  buy("110K", 110000);
  ASSERT_TRUE(wait([this] { return !sees("110K"); }, 10));
  buy("55K", 55000);
}

TEST_F(HostPromotionsTest, AtWeekendsEachPaymentBringsTwiceAsMuch) {
  openBank();
  host.world.calendar.start("money", 2400);
  ASSERT_TRUE(wait([this] { return sees("110K"); }, 10));
  buy("110K", 110000);
  buy("110K", 110000);
  pass(601000);
  ASSERT_TRUE(wait([this] { return !sees("110K"); }, 10)) << "half an hour early, so that nobody comes too late";
  buy("55K", 55000);
}
