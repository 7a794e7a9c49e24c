#include <gtest/gtest.h>

#include "poker/mobile/controls/helpers/AnimHelper.h"
#include "poker/mobile/controls/helpers/LayoutDataHelper.h"
#include "poker/mobile/controls/helpers/NumberUtils.h"
#include "poker/mobile/controls/helpers/TransitionHelper.h"
#include "poker/mobile/table/chat/TrimUtil.h"
#include "tests/support/Support.h"
#include "ui/core/dpi.h"
#include "ui/scene/Group.h"
#include "ui/scene/Tween.h"

namespace poker {

TEST(NumberUtils, Shortens) {
  const struct {
    double value;
    double threshold;
    const char* text;
  } cases[] = {{999, 1000, "999"},    {1000, 1000, "1K"},        {1999, 1000, "1K"},    {-2500, 1000, "-2K"},
               {0.7, 1000, "0"},      {1.5e6, 1000, "1M"},       {1e15, 1000, "1000T"}, {9999, 10000, "9999"},
               {10000, 10000, "10K"}, {9999999, 10000, "9999K"}, {1e7, 10000, "10M"}};
  for (const auto& c : cases) EXPECT_EQ(NumberUtils::shorten(c.value, c.threshold), c.text) << c.value;
}

TEST(TrimUtil, KeepsInnerWhitespaceAndNoBreakSpaces) {
  EXPECT_EQ(TrimUtil::trim(" \t\r\n\f a b \n"), "a b");
  EXPECT_EQ(TrimUtil::trim("\u00A0a "), "\u00A0a");
  EXPECT_EQ(TrimUtil::trim(" \n"), "");
}

TEST(TransitionHelper, SplitsASwipeIntoThirds) {
  const struct {
    double progress, side, absSide, middle;
  } cases[] = {{0, 0, 0, 0},  {1.0 / 6, 0.5, -0.5, 0},   {1.0 / 3, 1, -1, 0},  {0.5, 1, -1, 0.5}, {2.0 / 3, 1, -1, 1},
               {1, 1, -1, 1}, {-1.0 / 6, -0.5, -0.5, 0}, {-0.5, -1, -1, -0.5}, {-1, -1, -1, -1}};
  for (const auto& c : cases) {
    EXPECT_DOUBLE_EQ(TransitionHelper::getSide(c.progress), c.side) << c.progress;
    EXPECT_DOUBLE_EQ(TransitionHelper::getAbsSide(c.progress), c.absSide) << c.progress;
    EXPECT_NEAR(TransitionHelper::getMiddle(c.progress), c.middle, 1e-15) << c.progress;
  }
}

TEST(LayoutDataHelper, UsesTheFirstGivenEdge) {
  ui::dpi = 2;
  auto group = rt::make<ui::Group>();
  const rt::Value layout = rt::map({{"right", 3}, {"top", 0}, {"bottom", 5}});
  LayoutDataHelper::setLayoutHorizontalSize(group.get(), layout);
  LayoutDataHelper::setLayoutVerticalSize(group.get(), layout);
  EXPECT_EQ(group->right(), 6);
  EXPECT_TRUE(group->hasRight && group->hasTop);
  EXPECT_FALSE(group->hasLeft || group->hasBottom);
  LayoutDataHelper::setLayoutVerticalSize(nullptr, layout);
  LayoutDataHelper::setLayoutVerticalSize(group.get(), nullptr);
}

class AnimHelperTest : public Clocked {};

TEST_F(AnimHelperTest, LetsATweenMoveAGroup) {
  auto group = rt::make<ui::Group>();
  auto target = rt::make<AnimHelper>(group.get());
  auto tween = rt::make<ui::Tween>(target.get(), "y", 10, 20, 100);
  tween->start();
  for (int time : {0, 55, 100}) tween->render(time);
  EXPECT_EQ(group->top(), 20);
}

}  // namespace poker
