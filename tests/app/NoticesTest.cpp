#include "host/Announcements.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMobilePoker.h"
#include "poker/mobile/PopupRouter.h"
#include "runtime/Json.h"
#include "tests/app/Phone.h"
#include "ui/controls/NotifyNavigator.h"

using namespace poker;

// What servers say to the player: as a message that he closes, or as a notice that goes by itself.
class NoticesTest : public PhoneTest {
 protected:
  static constexpr int MESSAGE = 43;

  void tell(int type, const char* data) {
    host.world.announcements.tell(me(), {.type = type, .data = rt::readJson(data).value});
    pass(1000);
  }
  static const ui::Popup* popup() { return ui::ZeltoUI::instance->scene()->popups()->getVisiblePopup(); }
  static ui::NotifyNavigator& notices() { return *ui::ZeltoUI::instance->scene()->notifyNavigator(); }
};

TEST_F(NoticesTest, EveryMessageHasAWayOut) {
  startUnseen();
  expectLobby();
  const struct {
    const char* buttons;
    bool hasCross;
  } cases[] = {
      {R"([])", true},
      {R"([{"name": "bank"}])", true},
      {R"([{"name": "bank"}, {"name": "bank"}, {"name": "bank", "close_on_click": true}])", true},  // two are shown
      {R"([{"name": "bank", "close_on_click": true}])", false},
      {R"([{"name": "bank"}, {"name": "bank", "close_on_click": true}])", false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.buttons);
    const std::string data =
        R"({"pure_text": {"title": "News", "text": "Hello"}, "remove_on_close": true, "buttons": )";
    tell(MESSAGE, (data + each.buttons + "}").c_str());
    ASSERT_TRUE(wait([] { return popup() != nullptr; })) << "one a minute opens by itself";
    EXPECT_EQ(buttonIn(*popup(), ComponentNames::BUTTON_CLOSE) != nullptr, each.hasCross);
    ui::ZeltoUI::instance->scene()->popups()->closeAllPopups();
    pass(500);
  }
}

TEST_F(NoticesTest, PurchasesSoundLikeTheirLargestAmount) {
  struct Ears : PopupRouter {
    void showNotify(std::string_view, std::string_view sound) override { heard = sound; }
    std::string heard;
  } ears;
  startUnseen();
  expectLobby();
  PopupRouter* screen = std::exchange(I::view, &ears);
  const struct {
    const char* values;
    const char* sound;
  } cases[] = {{R"({"chips": 900, "coins": 300})", Sounds::BUY_CHIPS},
               {R"({"chips": 100, "coins": 500})", Sounds::BUY_GOLD},
               {R"({"respects": 5})", Sounds::NOTIFY}};
  for (const auto& each : cases) {
    tell(host::Announcement::PURCHASE, (std::string(R"({"values": )") + each.values + "}").c_str());
    EXPECT_EQ(ears.heard, each.sound) << each.values;
  }
  I::view = screen;
}

TEST_F(NoticesTest, NoneOutlivesARestart) {
  startUnseen();
  expectLobby();
  for (int i = 0; i < 5; ++i) I::view->showNotify("News");
  pass(600);
  EXPECT_EQ(notices().numChildren(), 2) << "the others wait";
  I::poker->logout({.forgetProvider = false, .logoutProvider = false});
  while (I::poker) pass(20);
  for (int i = 0; i < 100; ++i) {
    EXPECT_EQ(notices().numChildren(), 0);
    pass(100);
  }
  loginAgain();
}
