#include "tests/app/EveryPopup.h"

using namespace poker;

// Every popup that the program knows, in every language and both editions: it opens, shows no key in place of a text,
// and its own button closes it.
class AllPopupsTest : public EveryPopup {
 protected:
  // The button in the corner, or where there is none the first one below the text.
  static const ui::Button* closingButton(const ui::Popup& popup) {
    const ui::Button* button = buttonIn(popup, ComponentNames::BUTTON_CLOSE);
    if (button) return button;
    eachNode(popup, [&button](const ui::Node& node) {
      const auto* found = dynamic_cast<const ui::Button*>(&node);
      if (found && (!button || found->statName() == "close")) button = found;
    });
    return button;
  }

  void check(const Opener& one) {
    SCOPED_TRACE(language + ", popup " + one.name);
    ASSERT_TRUE(one.open());
    pass(600);
    const rt::Ref<ui::Popup> popup(popups().getVisiblePopup());
    ASSERT_TRUE(popup);
    SCOPED_TRACE(popup->classInfo().name());
    look(language + "-" + one.name + "-" + std::string(popup->classInfo().name()));
    EXPECT_EQ(keysIn(*popup), std::vector<std::string>());
    const ui::Button* button = closingButton(*popup);
    ASSERT_TRUE(button);
    touch(*button);
    pass(500);
    EXPECT_FALSE(popups().hasPopup(popup.get())) << "it doesn't close";
    closeAll();
  }

  void checkAll() {
    for (const char* each : LANGUAGES) {
      speak(each);
      for (const Opener& one : all) check(one);
    }
  }

  void checkEdition(Edition edition) {
    use("ios", edition);
    startUnseen();
    loginAgain();
    collectAll();
    checkAll();
    sitDown();
    all.clear();
    add(ShowTableInvite{});
    add(ShowHelp{});
    checkAll();
  }
};

TEST_F(AllPopupsTest, OfTheMessengersEdition) { checkEdition(Edition::Messenger); }
TEST_F(AllPopupsTest, OfTheStandardEdition) { checkEdition(Edition::Standard); }
