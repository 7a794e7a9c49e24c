#include "poker/mobile/table/AnnyversaryHandCounter.h"

#include "tests/poker/mobile/table/TableUi.h"

namespace poker {

class CounterTest : public TableUiTest {
 protected:
  CounterTest() { counter->place({.left = 0, .top = 0}); }

  static rt::Ref<GameIndexData> hand(double number) {
    auto index = rt::make<GameIndexData>();
    index->readExternal(rt::map({{"game_idx", number}}));
    return index;
  }
  const std::string& text() const { return static_cast<ui::Label&>(*counter->ownChildren().back()).text(); }
  // The number without its markup and separators.
  int64_t number() const {
    std::string digits;
    bool isTag = false;
    for (const char c : text()) {
      if (c == '<') isTag = true;
      if (c >= '0' && c <= '9' && !isTag) digits += c;
      if (c == '>') isTag = false;
    }
    return digits.empty() ? -1 : std::stoll(digits);
  }

  rt::Ref<AnnyversaryHandCounter> counter = rt::make<AnnyversaryHandCounter>();
};

TEST_F(CounterTest, SpinsUntilTheHandIsKnown) {
  show(counter);
  EXPECT_EQ(number(), -1) << "nothing is known yet";
  counter->setLastNumber(12345);
  counter->removeFromParent();
  show(counter);
  int64_t last = number() % 10;
  int changes = 0;  // of the last digit
  for (int i = 0; i < 100; ++i) {
    loop.advance(10);
    if (std::exchange(last, number() % 10) != last) ++changes;
    EXPECT_LE(number(), 99999);
  }
  EXPECT_GE(changes, 14);  // one in 50 ms, as far as the frames allow
  EXPECT_LE(changes, 21);

  counter->setData(hand(12400));
  EXPECT_NE(number(), 12400);
  wait(1200);  // ten steps of the slowest digit
  EXPECT_EQ(number(), 12400);
  wait(500);
  EXPECT_EQ(text(), "Hand 12,400");
  counter->setData(hand(12401));
  EXPECT_EQ(text(), "Hand 12,401") << "at once, since it isn't spinning";
  counter->setData(hand(1234567890));
  EXPECT_EQ(text(), "Hand 1,234,567,890");
}

TEST_F(CounterTest, AWinningHandEndsInGold) {
  struct Case {
    const char* language;
    double award;
    const char* white;
    const char* golden;
  };
  for (const auto& [language, award, white, golden] : {Case{"en_US", 1000, ">1<", ">2,000<"},
                                                       {"en_US", 100, ">12,<", ">000<"},
                                                       {"fr_FR", 1000, ">1<", ">2\u00A0000<"}}) {
    core::L10N::lang = language;
    counter->setAward(award);
    counter->setData(nullptr);
    counter->setData(hand(12000));
    EXPECT_NE(text().find(white), std::string::npos) << text();
    EXPECT_NE(text().find(golden), std::string::npos) << text();
  }
  core::L10N::lang = "en_US";
}

}  // namespace poker
