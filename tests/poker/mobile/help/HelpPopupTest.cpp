#include "poker/mobile/help/HelpPopup.h"

#include "poker/mobile/help/HelpScreens.h"
#include "tests/poker/mobile/table/TableUi.h"
#include "ui/controls/TabBar.h"

namespace poker {

class HelpPopupTest : public TableUiTest {
 protected:
  void open() {
    popup = rt::make<HelpPopup>();
    popup->init(ShowHelp{});
    root->scene()->popups()->showTopPopup(popup, {});
    frame(5);
  }
  template <class T>
  T& only() {
    const std::vector<T*> found = all<T>(*popup);
    EXPECT_EQ(found.size(), 1);
    return *found.at(0);
  }

  rt::Ref<HelpPopup> popup;
};

TEST_F(HelpPopupTest, EachTabBeginsAtItsTop) {
  open();
  auto& common = only<HelpCommonScreen>();
  EXPECT_TRUE(all<HelpRulesScreen>(*popup).empty());
  press(240, 300);
  for (int y = 290; y >= 120; y -= 10) move(240, y);
  lift(240, 120);
  wait(2000);  // the page scrolls on
  EXPECT_GT(common.scrollPosition(), 150);
  auto& tabs = only<ui::TabBar>();
  tabs.setSelectedId(HelpRulesScreen::ID);
  frame(3);
  EXPECT_NE(textsIn(only<HelpRulesScreen>()).find("Straight flush"), std::string::npos);
  tabs.setSelectedId(HelpCommonScreen::ID);
  frame(3);
  EXPECT_EQ(only<HelpCommonScreen>().scrollPosition(), 0);
}

}  // namespace poker
