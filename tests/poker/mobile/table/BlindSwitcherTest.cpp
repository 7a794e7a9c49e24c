#include "poker/mobile/table/gestures/BlindSwitcher.h"

#include <cmath>

#include "tests/poker/mobile/table/TableUi.h"

namespace poker {

using BlindSwitcherTest = TableUiTest;

TEST_F(BlindSwitcherTest, MarksTheBlindThatAReleaseWouldChoose) {
  const auto switcher = rt::make<BlindSwitcher>();
  switcher->setMax(0.3);
  switcher->updateValues(2500, 1000, NAN);
  EXPECT_EQ(switcher->text(0), "2500/5000");
  EXPECT_EQ(switcher->text(1), "1000/2000");
  EXPECT_EQ(switcher->text(2), BlindSwitcher::EMPTY_LABEL_TEXT);
  const std::pair<double, size_t> cases[] = {{0, 1}, {0.29, 1}, {0.3, 0}, {0.6, 0}, {-0.29, 1}, {-0.5, 1}};
  for (const auto& [progress, selected] : cases) {
    switcher->setSlideProgress(progress);
    EXPECT_EQ(switcher->selected(), selected) << progress;
  }
  switcher->updateValues(2500, 1000, 500);
  EXPECT_EQ(switcher->selected(), 2u);
}

}  // namespace poker
