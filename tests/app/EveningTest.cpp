#include "tests/app/Phone.h"

// What an evening at the table can bring.
class EveningTest : public PhoneTest {
 protected:
  void own(host::Chips chips) {
    host.players.book({{&me(), &host::Player::chips, chips - me().chips}});
    host.world.tellBalance(me(), host::Reason::Cash);
    pass(200);
  }

  // The others get hands that they don't fold, and the player one that can't win.
  void arrangeLoss() {
    std::string hands;
    auto good =
        std::vector<std::string>{"As Ad ", "Ks Kd ", "Qs Qd ", "Js Jd ", "Ts Td ", "9s 9d ", "8s 8d ", "6s 6d "};
    for (const host::Seat& one : hostTable().game().seats()) {
      if (one.cash == 0 || one.pausedSince) continue;
      if (one.player == me().id) {
        hands += "7h 2c ";
      } else {
        hands += good.front();
        good.erase(good.begin());
      }
    }
    hostTable().play([&](host::PokerTable& game) {
      game.arrange(host::readCards(hands + "Ac Kc Qc 3d 4h"));
      return true;
    });
  }

  // All-in with the arranged hand. The first one may have begun before it could be arranged.
  void play() {
    if (!hostTable().game().isHandRunning()) return arrangeLoss();
    if (hostTable().game().cardsOf(me().id) != host::readCards("7h 2c")) {
      if (sees("fold")) player->tap("fold");
    } else if (sees("confirm")) {
      const host::Chips bigBlind = 2 * hostTable().group.rules.smallBlind;
      for (host::Chips raise = 0; raise < mySeat()->cash; raise += bigBlind) player->tap("raise_up");
      player->tap("confirm");
    } else if (sees("raise")) {
      player->tap("raise");
    } else if (sees("call")) {
      player->tap("call");
    }
  }

  // Seconds that the popup promises, -1 without a promise.
  int heldFor() const {
    for (int seconds = 60; seconds >= 0; --seconds) {
      if (sees(("This seat is yours for " + std::to_string(seconds) + " s").c_str())) return seconds;
    }
    return -1;
  }
};

TEST_F(EveningTest, WhoeverLosesEverythingGetsChipsAndPlaysOn) {
  startUnseen();
  expectLobby();
  own(400);
  player->tap(LOBBY);
  player->see("seat_menu");
  ASSERT_TRUE(wait([this] { return play(), sees("buy_in") || sees("buy_chips"); }));
  look("lost");
  EXPECT_EQ(me().chips, 0);

  player->see("buy_chips");
  own(20000);
  player->see("buy_in");  // by itself, as soon as he can pay
  ASSERT_TRUE(wait([this] { return heldFor() > 0; }, 30));
  const int held = heldFor();
  pass(5000);
  look("paid");
  EXPECT_NEAR(heldFor(), held - 5, 1);

  player->tap("buy_in");
  EXPECT_TRUE(wait([this] { return sees("fold"); }));
  look("again");
  ASSERT_TRUE(mySeat());
  EXPECT_TRUE(mySeat()->isPlaying);
  EXPECT_GT(me().chipsOnTable, 0);
}
