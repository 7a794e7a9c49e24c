#include "core/application/ApplicationInitializer.h"
#include "core/social/InitUser.h"
#include "tests/app/Phone.h"

// The menus of people at a real table.
class MenusTest : public PhoneTest {
 protected:
  void SetUp() override {
    start();
    expectLobby();
    player->tap("play");
    player->see("seat_menu");
    pass(500);
  }
};

TEST_F(MenusTest, TheCroupierThanksForATip) {
  const host::Player& me = *host.players.withId(core::ApplicationInitializer::user()->id);
  const int64_t chips = me.chips;
  player->touch(240, 34);
  pass(800);
  look("croupier");
  player->touch(240, 60);
  pass(1600);
  EXPECT_LT(me.chips, chips);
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
