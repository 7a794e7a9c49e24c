#include "tests/app/Phone.h"

// The menus of people at a real table.
class MenusTest : public PhoneTest {
 protected:
  void SetUp() override {
    start();
    expectLobby();
    sitDown();
  }
};

TEST_F(MenusTest, TheCroupierThanksForATip) {
  const int64_t chips = me().chips;
  player->touch(240, 34);
  pass(800);
  look("croupier");
  player->touch(240, 60);
  pass(1600);
  EXPECT_LT(me().chips, chips);
  look("tip");
  pass(500);
  look("thanks");
}

TEST_F(MenusTest, OfOtherPlayersAndOfTheOwnSeat) {
  player->touch(240, 230);
  pass(800);
  look("own");
  player->touch(114, 50);
  pass(800);
  look("other");
}
