#include <gmock/gmock.h>

#include "poker/mobile/table/MobileGame.h"
#include "poker/mobile/table/MobileGameModel.h"
#include "runtime/Number.h"
#include "tests/app/Phone.h"
#include "ui/controls/Button.h"
#include "ui/scene/Scene.h"

using namespace poker;

// The game answers each touch at once, and keeps what the player has begun.
class FeelTest : public PhoneTest {
 protected:
  FeelTest() {
    startUnseen();
    expectLobby();
  }

  static ui::Scene& scene() { return *ui::ZeltoUI::instance->scene(); }
  static void collect(const ui::Group& group, std::vector<rt::Ref<ui::Button>>& found) {
    for (const auto& child : group.ownChildren()) {
      if (!child->visible()) continue;
      if (auto* button = dynamic_cast<ui::Button*>(child.get()); button && button->isEnabled()) {
        found.emplace_back(button);
      } else if (const auto* inner = dynamic_cast<ui::Group*>(child.get())) {
        collect(*inner, found);
      }
    }
  }

  // Puts a finger on each button in sight and takes it away again. Says how many there were.
  int pressAll() {
    std::vector<rt::Ref<ui::Button>> buttons;
    collect(scene(), buttons);
    int pressed = 0;
    for (const auto& button : buttons) {
      const rt::Point corner = button->seenAt();
      const rt::Point at{corner.x + button->width() / 2.0, corner.y + button->height() / 2.0};
      const ui::Node* hit = scene().getNodeUnderMouse(rt::toInt32(at.x), rt::toInt32(at.y));
      while (hit && hit != button.get()) hit = hit->parent();
      if (!hit) continue;
      stage->touchBegin(0, at.x, at.y);
      EXPECT_TRUE(button->isDown()) << button->statName() << " " << button->label();
      stage->touchEnd(0, 1, 1);
      ++pressed;
    }
    return pressed;
  }
};

TEST_F(FeelTest, EachButtonAnswersInTheSameFrame) {
  EXPECT_GE(pressAll(), 6);
  player->tap("play");
  player->see("seat_menu");
  pass(1000);
  EXPECT_GE(pressAll(), 4);
}

TEST_F(FeelTest, ALineThatIsBeingWrittenOutlivesHands) {
  player->tap("play");
  player->see("seat_menu");
  player->tap("chat_open");
  pass(500);
  player->touch(60, 300);
  pass(500);
  GameView& view = *static_cast<MobileGame&>(*Service::core().game()).mobileModel().gameView();
  const ui::Node& field = *view.ui()->chatPanel()->chat()->input();
  const rt::Point corner = field.seenAt();
  player->touch((corner.x + 40) / 2, (corner.y + field.height() / 2.0) / 2);
  pass(500);
  stage->textInput("Nice ");
  const int64_t hand = hostTable().game().handNumber();
  ASSERT_TRUE(wait([&] { return hostTable().game().handNumber() > hand + 1; }));
  stage->textInput("hand");
  EXPECT_EQ(view.chatInput()->textInput()->text(), "Nice hand");
  host.game.isRecording = true;
  player->key("enter");
  pass(500);
  EXPECT_THAT(host.game.received, testing::Contains(testing::HasSubstr("Nice hand")));
}
