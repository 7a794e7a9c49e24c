#include <cstdio>

#include "host/Offers.h"
#include "host/Tuning.h"
#include "poker/core/table/GameModel.h"
#include "poker/data/UniverseData.h"
#include "poker/data/client/GameClientData.h"
#include "poker/data/minigame/MiniGamesCollectionData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMobilePoker.h"
#include "poker/mobile/popups/events/EventNotifyPopup.h"
#include "tests/app/Phone.h"
#include "ui/controls/NotifyNavigator.h"

using namespace poker;

namespace {

// What comes unasked, and when.
class UnaskedTest : public PhoneTest {
 protected:
  explicit UnaskedTest(const host::Host::Options& options = {}) : PhoneTest(options) {}

  struct Met {
    double at;  // in seconds
    std::string what;
    bool hadToMove;
    int64_t hands;  // that he had played by then
  };

  static ui::Scene& scene() { return *ui::ZeltoUI::instance->scene(); }
  static std::string popupName() {
    const ui::Popup* popup = scene().popups()->getVisiblePopup();
    return popup ? std::string(popup->classInfo().name()) : "";
  }
  static bool hasToMove() {
    const Game& game = *Service::core().game();
    return game.opened() && game.model().me() && game.model().me()->currentMover();
  }

  void live(double milliseconds) {
    for (; milliseconds > 0; milliseconds -= 100) {
      pass(100);
      watch();
    }
  }
  void watch() {
    std::map<const void*, std::string> now;
    for (const auto& popup : scene().popups()->getPopupsByClass(ui::Popup::classOf())) {
      now[popup.get()] = popup->classInfo().name();
    }
    for (const auto& child : scene().notifyNavigator()->ownChildren()) {
      now[child.get()] = "toast " + std::string(child->classInfo().name());
    }
    const bool isLesson = !table().empty() && view().ui()->gestureMaps()->visible();
    if (isLesson) now[this] = "lesson " + view().ui()->gestureMaps()->currentMapID();
    for (const auto& [thing, what] : now) {
      if (!seen_.contains(thing)) meet(what);
    }
    seen_ = now;
  }
  void meet(const std::string& what) {
    met.push_back({(clock.now() - begin_) / 1000, what, hasToMove(), me().count("matches")});
    if (!std::getenv("TELL")) return;
    const Met& last = met.back();
    std::printf("%5.0f s, hand %2ld: %s%s\n", last.at, long(last.hands), what.c_str(),
                last.hadToMove ? ", in his turn" : "");
  }

  // He reads what comes, and plays.
  void readAndClose() {
    if (popupName().empty()) return;
    live(4000);
    if (const rt::Ref popup(scene().popups()->getVisiblePopup()); popup) popup->close();
    live(500);
  }
  void play(double minutes) {
    const double end = clock.now() + minutes * 60000;
    while (clock.now() < end) {
      readAndClose();
      if (table().empty() && sees(LOBBY)) player->tap(LOBBY);
      if (!table().empty() && view().ui()->gestureMaps()->visible()) {
        live(3000);
        player->touch(240, 130);
      }
      if (hasToMove()) {
        live(2500);
        for (const char* move : {"check", chance_() % 3 == 0 ? "call" : "fold", "fold"}) {
          if (!hasToMove() || !sees(move)) continue;
          player->tap(move);
          break;
        }
      }
      live(300);
    }
  }
  void rest(double minutes) {
    const double end = clock.now() + minutes * 60000;
    if (!table().empty()) I::poker->closeGame();
    while (clock.now() < end) {
      live(1000);
      readAndClose();
    }
  }

  std::vector<Met> met;

 private:
  double begin_ = clock.now();
  std::map<const void*, std::string> seen_;
  std::mt19937 chance_{3};
};

// At home, with all that greets a new player there. TELL prints it and makes it a whole half hour.
class FirstHalfHourTest : public UnaskedTest {
 protected:
  FirstHalfHourTest() : UnaskedTest({.isAtHome = true}) { know("lobbyPlay", false); }

  void begin() {
    startUnseen();
    const auto isReady = [] { return I::poker && I::poker->ready(); };
    ASSERT_TRUE(wait([&] { return isReady() || sees(GUEST); }));
    if (!isReady()) player->tap(GUEST);
    ASSERT_TRUE(wait(isReady));
  }
  void spendIt() {
    begin();
    const double part = std::getenv("TELL") ? 1 : 0.4;
    play(part * 12);
    rest(part * 3);
    play(part * 10);
    rest(part * 5);
  }
  void expectCalm() const {
    double lastPopup = -60;  // or lesson, which comes when the player has moved
    double lastAchievement = -60;
    for (const Met& one : met) {
      SCOPED_TRACE(one.what + " after " + std::to_string(one.at) + " s");
      if (one.what == "toast EventNotifyAchievement") {
        EXPECT_GE(one.at - lastAchievement, 50);  // the former one may have waited for its place
        lastAchievement = one.at;
      }
      if (one.what.starts_with("lesson")) lastPopup = one.at;
      const bool isAsked = one.what == "BuyInPopup" || one.what == "StackPopup";
      if (!one.what.ends_with("Popup") || one.what.starts_with("toast") || isAsked) continue;
      EXPECT_FALSE(one.hadToMove);
      EXPECT_TRUE(one.hands > 0 || one.what == "SystemMessagePopup") << "an offer before the first hand";
      EXPECT_GE(one.at - lastPopup, 59.5);  // each is noted a moment late
      lastPopup = one.at;
    }
    EXPECT_GT(met.size(), 8u);
  }
};

TEST_F(FirstHalfHourTest, LeavesTimeToPlay) {
  spendIt();
  expectCalm();
}
TEST_F(FirstHalfHourTest, LeavesTimeToPlayInTheStandardEdition) {
  use("android", Edition::Standard);
  spendIt();
  expectCalm();
}

// They open by themselves before whoever holds some and touches nothing, so a new player has none until he has played.
TEST_F(FirstHalfHourTest, ScratchCardsComeAfterTheFirstHand) {
  begin();
  rest(1);
  EXPECT_EQ(met.size(), 1u) << "the welcome alone";
  while (me().count("matches") == 0) play(0.1);
  rest(0.5);
  look("lobby");
  player->touch(90, 95);  // the row says that a card waits
  pass(2000);
  look("cards");
  EXPECT_EQ(UniverseData::current()->miniGames()->scratchers()->tickets(), host::tuning::FIRST_SCRATCH_CARDS);
}

// Two messages come in the same hand.
TEST_F(UnaskedTest, AMessageWaitsForItsTurn) {
  startUnseen();
  expectLobby();
  sitDown();
  const auto isMessage = [] { return popupName() == "SystemMessagePopup"; };
  for (int i = 0; i < 2; ++i) host::sendWelcome(host.world, me());
  ASSERT_TRUE(wait(isMessage));
  EXPECT_FALSE(hasToMove());
  ASSERT_TRUE(wait(hasToMove));
  rt::Ref(scene().popups()->getVisiblePopup())->close();
  pass(2000);
  EXPECT_TRUE(hasToMove());
  EXPECT_FALSE(isMessage()) << "it covers his buttons";
  player->tap("fold");
  pass(1000);
  EXPECT_FALSE(isMessage()) << "two in a minute";
  I::poker->closeGame();
  pass(60000);
  EXPECT_TRUE(isMessage());
}

}  // namespace
