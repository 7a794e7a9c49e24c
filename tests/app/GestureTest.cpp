#include <cstdlib>
#include <map>
#include <random>

#include "core/application/ApplicationInitializer.h"
#include "core/social/InitUser.h"
#include "host/Room.h"
#include "poker/core/service/Service.h"
#include "poker/core/table/GameModel.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/JumpStateCollectionData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMainView.h"
#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/Popups.h"
#include "poker/mobile/table/GameController.h"
#include "poker/mobile/table/MobileGame.h"
#include "poker/mobile/table/MobileGameModel.h"
#include "poker/mobile/table/scene/SitPlace.h"
#include "tests/app/Phone.h"
#include "ui/controls/LockScreen.h"
#include "ui/core/SoundManager.h"
#include "ui/core/dpi.h"
#include "ui/scene/Scene.h"

using namespace poker;
using Gestures = GameGesturesController;

// Fingers on the table's screen, and what the host hears of them.
class GestureTest : public PhoneTest {
 protected:
  GestureTest() {
    start();
    expectLobby();
    player->tap("play");
    player->see("seat_menu");
    pass(600);
    host.game.isRecording = true;
  }

  Game& game() const { return *Service::core().game(); }
  GameView& view() const { return *static_cast<MobileGame&>(game()).mobileModel().gameView(); }
  GameController& controller() const { return *static_cast<MobileGame&>(game()).mobileModel().gameController(); }
  GameUI& panels() const { return *view().ui(); }
  MovePanel& moves() const { return *panels().movePanel()->manualMovePanel(); }
  RaiseSliderCallout& dial() const { return *panels().raiseSlider(); }
  bool isLocked() const { return ui::ZeltoUI::instance->scene()->lockScreen()->hasLock(Gestures::GAME_GESTURES_LOCK); }
  std::string table() const { return game().opened() ? Service::core().table()->id() : std::string(); }
  const host::Seat* mySeat() const {
    const TableData* here = Service::core().table();
    host::Room* room = here ? host.world.room(Service::core().room()->id()) : nullptr;
    if (!room) return nullptr;
    for (const host::Seat& seat : room->table(here->id())->game().seats()) {
      if (seat.player == core::ApplicationInitializer::user()->id) return &seat;
    }
    return nullptr;
  }

  template <class Done>
  bool wait(Done done, int seconds = 180) {
    for (int passed = 0; passed < seconds * 1000; passed += 100) {
      if (done()) return true;
      pass(100);
    }
    return done();
  }
  void awaitTurn(const char* move) {
    ASSERT_TRUE(wait([&] { return game().opened() && moves().visible() && sees(move); })) << move;
  }
  int sent(const char* message) const {
    return static_cast<int>(std::ranges::count_if(
        host.game.received, [&](const std::string& frame) { return frame.find(message) != std::string::npos; }));
  }
  int sentMoves() const { return sent("game_finish_move"); }

  // From the middle of a node, in dp.
  void press(const ui::Node& node, double dx = 0, double dy = 0) {
    const rt::Point at = node.seenAt();
    player->finger((at.x + node.width() / 2.0) / ui::dpi + dx, (at.y + node.height() / 2.0) / ui::dpi + dy);
  }
  void pressWithTwo() {
    player->finger(200, 140);
    player->finger(270, 150);
  }
};

TEST_F(GestureTest, FoldsInTheUpperHalfOnly) {
  awaitTurn("fold");
  press(*moves().foldButton());
  player->move(0, -120);
  EXPECT_TRUE(isLocked());
  look("1-middle");
  player->move(30, -60);
  EXPECT_TRUE(view().foldCards()->visible());
  look("2-above");
  player->move(-30, 180);
  player->lift();
  EXPECT_FALSE(isLocked());
  EXPECT_EQ(sentMoves(), 0) << "taken back";

  press(*moves().foldButton());
  player->move(0, -180);
  player->lift();
  look("3-flight");
  pass(400);
  EXPECT_FALSE(isLocked());
  EXPECT_FALSE(view().foldCards()->visible());
  EXPECT_EQ(sentMoves(), 1);
  ASSERT_TRUE(mySeat());
  EXPECT_FALSE(mySeat()->isIn());
}

TEST_F(GestureTest, RaisesByWhatTheDialShows) {
  awaitTurn("raise");
  press(*moves().raiseButton());
  player->move(0, -50);
  ASSERT_TRUE(dial().visible());
  player->move(-20, -70);
  const double first = dial().value();
  look("1-dial");
  player->lift();
  EXPECT_EQ(dial().value(), first);
  EXPECT_FALSE(isLocked()) << "he must reach the button";
  EXPECT_EQ(sentMoves(), 0);

  press(*dial().slider()->thumb());  // the finger takes the thumb again
  player->move(0, -40);
  const double second = dial().value();
  EXPECT_GT(second, first);
  player->lift();
  EXPECT_EQ(dial().value(), second);
  player->finger(180, 160);  // the felt
  player->lift();
  EXPECT_FALSE(dial().visible());
  EXPECT_EQ(sentMoves(), 0);

  press(*moves().raiseButton());
  player->move(0, -60);
  player->lift();
  const double amount = dial().value();
  player->tap("confirm");
  pass(300);
  look("2-raised");
  EXPECT_EQ(sentMoves(), 1);
  ASSERT_TRUE(mySeat());
  EXPECT_EQ(mySeat()->bet + mySeat()->earlierBets, amount);
}

TEST_F(GestureTest, ChecksOrCallsByADoubleTap) {
  awaitTurn("fold");
  for (int i = 0; i < 2; ++i) player->touch(240, 120);
  look("1-tapped");
  pass(200);
  EXPECT_EQ(sentMoves(), 1);
  ASSERT_TRUE(mySeat());
  EXPECT_TRUE(mySeat()->isIn());
  for (int i = 0; i < 2; ++i) player->touch(240, 120);
  EXPECT_EQ(sentMoves(), 1) << "before the next turn";
}

TEST_F(GestureTest, EndsWithTheTurn) {
  awaitTurn("fold");
  press(*moves().foldButton());
  player->move(0, -180);
  EXPECT_TRUE(isLocked());
  ASSERT_TRUE(wait([&] { return !isLocked(); }, 60)) << "the turn runs out under the finger";
  EXPECT_FALSE(view().foldCards()->visible());
  player->lift();
  pass(500);
  EXPECT_EQ(sentMoves(), 0);
}

TEST_F(GestureTest, ChangesTables) {
  const std::string first = table();
  pressWithTwo();
  player->move(-60, 0, 40);
  look("1-sliding");
  player->lift();
  pass(1000);
  EXPECT_EQ(view().slideProgress(), 0);
  EXPECT_FALSE(isLocked());
  EXPECT_EQ(table(), first) << "too short a way";

  pressWithTwo();
  player->move(-200, 0, 40);
  look("2-far");
  player->move(190, 0, 40);
  player->lift();
  pass(1000);
  EXPECT_EQ(table(), first) << "taken back";

  pressWithTwo();
  player->move(-200, 0, 40);
  player->lift();
  look("3-leaving");
  ASSERT_TRUE(wait([&] { return !table().empty() && table() != first; }, 20));
  player->see("settings");
  look("4-there");
  const std::string second = table();

  // A quick swipe is enough. The first finger lifts before the other one.
  pressWithTwo();
  player->move(60, 0, 4);
  player->lift();
  ASSERT_TRUE(wait([&] { return table() == first; }, 20)) << "back";

  player->see("settings");
  pass(1000);
  const double blind = Service::core().table()->blindSmall();
  pressWithTwo();
  player->move(0, 150, 40);
  look("5-blinds");
  player->lift();
  ASSERT_TRUE(wait([&] { return !table().empty() && table() != first; }, 20));
  EXPECT_GT(Service::core().table()->blindSmall(), blind);
  EXPECT_NE(table(), second);
}

TEST_F(GestureTest, DoesNotLeadAwayFromATableThatHasClosed) {
  pressWithTwo();
  player->move(-200, 0, 40);
  player->lift();
  pass(100);
  game().closeGame();
  const int entries = sent("table_enter");
  pass(3000);
  EXPECT_EQ(sent("table_enter"), entries);
  EXPECT_FALSE(isLocked());
}

TEST_F(GestureTest, DrawsARespectToAPlayer) {
  const auto target = [&] {
    const auto& seats = view().table()->sitPlaces()->sitPlaces();
    return *std::ranges::find_if(seats, [](const auto& seat) { return seat->gameClient() && !seat->gameClient()->user()->isGod(); });
  };
  const auto draw = [&] {
    const rt::Ref<SitPlace> mine =
        view().table()->sitPlaces()->getSitPlaceByUserId(core::ApplicationInitializer::user()->id);
    press(*mine->avatar());
    pass(150);
    EXPECT_TRUE(isLocked());
    const rt::Point from = mine->avatar()->seenAt();
    const rt::Point to = target()->avatar()->seenAt();
    const double gap = view().gestureRespect()->iconHeight() / 2.0 + 20 * ui::dpi;
    player->move((to.x - from.x) / ui::dpi, (to.y - from.y + gap) / ui::dpi);
    look("1-drawn");
    player->lift();
  };
  draw();
  look("2-back");
  pass(1000);
  EXPECT_FALSE(isLocked()) << "nobody takes it yet";

  static std::string receiver;
  receiver.clear();
  PopupKinds::add<GiveRespect>([](const GiveRespect& gift) { return receiver = gift.user->id(), true; });
  draw();
  EXPECT_EQ(receiver, target()->gameClient()->user()->id());
  pass(250);
  look("3-burst");
  pass(1000);
  EXPECT_FALSE(isLocked());
  EXPECT_FALSE(view().gestureRespect()->visible());
}

// Fingers that mean nothing, while the host makes trouble. Whenever they have been up for a while, nothing is left of a
// gesture. TOUCHES sets how many.
TEST_F(GestureTest, AnyTouchesLeaveNothingBehind) {
  const char* wanted = std::getenv("TOUCHES");
  const int touches = wanted ? std::atoi(wanted) : 60;
  const uint32_t seed = 5;
  std::mt19937 chance(seed);
  const auto number = [&chance](int from, int to) { return from + static_cast<int>(chance() % static_cast<uint32_t>(to - from)); };
  rt::Stage& stage = *window->stage();
  std::map<int, rt::Point> fingers;
  int sentBefore = sentMoves();
  bool findsNone = false;  // for a jump
  host.web.onRequest = [&findsNone](const host::WebRequest& request) -> std::optional<host::WebReply> {
    if (findsNone && request.path == "/rooms/find_table") return host::WebReply{.isDropped = true};
    return {};
  };

  // A move that goes out while it is nobody's turn was sent too late.
  const auto canMove = [&] {
    const rt::Ref<GameClientData> me = game().opened() ? game().model().me() : nullptr;
    return me && me->currentMover();
  };
  const auto passAndWatch = [&](int milliseconds) {
    for (int passed = 0; passed < milliseconds; passed += 20) {
      const bool could = canMove();
      pass(20);
      const int now = sentMoves();
      if (now != sentBefore) {
        EXPECT_TRUE(could || canMove()) << host.game.received.back();
      }
      sentBefore = now;
    }
    host.game.received.clear();
    sentBefore = 0;
  };
  const auto place = [&]() -> rt::Point {
    if (game().opened() && chance() % 3 == 0) {
      const ui::Node* const nodes[] = {moves().foldButton(), moves().raiseButton(), dial().slider()->thumb(),
                                       panels().raiseSlider()};
      const rt::Point at = nodes[chance() % 4]->seenAt();
      return {at.x + number(0, 100), at.y + number(0, 40)};
    }
    return {static_cast<double>(number(150, 930)), static_cast<double>(number(130, 630))};
  };
  const auto makeTrouble = [&] {
    switch (chance() % 4) {
      case 0:
        return host.game.dropAll();
      case 1:
        for (const auto& session : host.game.sessions()) session->send(rt::map({{"name", "table_left"}}));
        return;
      case 2:
        for (const auto& session : host.game.sessions()) {
          if (session->table) session->table->play([&](host::PokerTable& play) { return play.pause(session->player->id); });
        }
        return;
      case 3:
        findsNone = !findsNone;
        return;
    }
  };

  for (int done = 0; done < touches && !HasFailure();) {
    SCOPED_TRACE("touch " + std::to_string(done) + " of seed " + std::to_string(seed));
    const int strokes = number(1, 12);
    for (int i = 0; i < strokes && game().opened(); ++i) {
      const int count = number(1, 4);
      const bool together = chance() % 2 == 0;
      const rt::Point way{static_cast<double>(number(-300, 300)), static_cast<double>(number(-300, 300))};
      const int steps = number(1, 30);
      for (int id = 0; id < count; ++id, ++done) {
        fingers[id] = place();
        stage.touchBegin(id, fingers[id].x, fingers[id].y);
        if (chance() % 4 == 0) passAndWatch(number(20, 200));
      }
      for (int step = 0; step < steps; ++step) {
        for (auto& [id, at] : fingers) {
          const double turn = together ? 1 : id % 2 == 0 ? 1 : -0.4;
          at = {at.x + turn * way.x / steps, at.y + turn * way.y / steps};
          stage.touchMove(id, at.x, at.y);
        }
        passAndWatch(20);
        if (chance() % 300 == 0) makeTrouble();
      }
      for (const auto& [id, at] : fingers) {
        stage.touchEnd(id, at.x, at.y);
        if (chance() % 3 == 0) passAndWatch(number(20, 300));
      }
      fingers.clear();
    }
    ASSERT_TRUE(wait([] { return Service::exists() && Service::core().proxy()->established(); }));
    passAndWatch(5000);
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(I::mainView->gameOpened(), game().opened());
    for (const char* sound : {Sounds::FOLD_RAISE_1, Sounds::FOLD_RAISE_2, Sounds::FOLD_RAISE_3, Sounds::FOLD_RAISE_4,
                              Sounds::FOLD_RAISE_5}) {
      EXPECT_FALSE(ui::ZeltoUI::instance->soundManager()->isPlayingSound(sound)) << sound;
    }
    if (game().opened()) {
      EXPECT_EQ(view().slideProgress(), 0);
      EXPECT_TRUE(panels().visible());
      const GameGestureController* left = controller().gestures()->currentController();
      EXPECT_TRUE(!left || (left->map() == Gestures::RAISE_GESTURE_MAP && dial().visible())) << left->map();
    }
    ui::ZeltoUI::instance->scene()->popups()->closeAllPopups();
    pass(500);
    if (sees("resume")) player->tap("resume");
    if (game().opened() || HasFailure()) continue;
    findsNone = false;
    player->tap("play");
    ASSERT_TRUE(wait([&] { return game().opened(); }, 30));
  }
  host.web.onRequest = nullptr;
}
