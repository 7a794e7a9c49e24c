#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Profile.h"
#include "poker/mobile/table/scene/CroupierDisplay.h"
#include "tests/poker/mobile/table/TableUi.h"

namespace poker {

class CroupierTest : public TableUiTest, public PopupRouter {
 protected:
  using FingerTest::show;
  CroupierTest() {
    I::view = this;
    ears->on(display.get(), {rt::Event::OPEN});
    display->place({.centerX = 0, .centerY = 0});
    show(display);
  }
  void showNotify(std::string_view, std::string_view) override {}
  bool open(const std::type_info& kind, const void*) override {
    ears->heard.push_back(kind == typeid(ShowProfile) ? "profile" : "another");
    return true;
  }

  rt::Ref<CroupierDisplay> display = rt::make<CroupierDisplay>();
  SampleTable sample{{}};
};

TEST_F(CroupierTest, ATapOpensTheMenuOrThePlayersProfile) {
  EXPECT_FALSE(display->visible());
  tap(240, 160);
  EXPECT_EQ(heard(), "");
  display->setCroupier(sample.universe->people()->createUser(rt::map({{"id", "vera"}})));
  frame(2);
  tap(240, 160);
  EXPECT_EQ(heard(), "open ");
  display->setCroupier(sample.universe->people()->getUserByID("me"));
  tap(240, 160);
  EXPECT_EQ(heard(), "profile ");
  display->setCroupier(nullptr);
  EXPECT_FALSE(display->visible());
}

}  // namespace poker
