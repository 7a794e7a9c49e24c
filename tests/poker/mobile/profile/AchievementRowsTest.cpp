#include <gtest/gtest.h>

#include "poker/mobile/profile/AchievementRenderer.h"
#include "ui/controls/List.h"

using poker::AchievementRenderer;

namespace {

using Places = std::vector<int32_t>;

TEST(AchievementRows, PlacesDependOnTheReachedLevel) {
  auto none = AchievementRenderer::placesFor(0, true);
  EXPECT_EQ(none.next, 0);
  EXPECT_EQ(none.dots.size(), 8u);
  EXPECT_EQ(none.dots.front(), 48);
  EXPECT_EQ(none.dots.back(), 326);

  auto three = AchievementRenderer::placesFor(3, true);
  EXPECT_EQ(three.previous, (Places{0, 52}));
  EXPECT_EQ(three.current, 104);
  EXPECT_EQ(three.next, 162);
  EXPECT_EQ(three.dots.front(), 210);

  auto eight = AchievementRenderer::placesFor(8, true);
  EXPECT_EQ(eight.next, 300);
  EXPECT_EQ(eight.current, 242);
  EXPECT_EQ(eight.previous, (Places{0, 31, 63, 95, 126, 158, 189}));

  auto all = AchievementRenderer::placesFor(12, false);
  EXPECT_EQ(all.current, 284);
  EXPECT_EQ(all.previous.size(), 11u);
  EXPECT_TRUE(all.dots.empty());
}

TEST(AchievementRows, KeepEachIconInside) {
  constexpr int32_t WIDTH = 336;
  for (int32_t reached = 0; reached <= 12; ++reached) {
    for (const bool hasNext : {true, false}) {
      const auto places = AchievementRenderer::placesFor(reached, hasNext);
      for (int32_t left : places.previous) EXPECT_TRUE(left >= 0 && left + 46 <= WIDTH) << reached;
      for (int32_t left : places.dots) EXPECT_TRUE(left >= 0 && left + 10 <= WIDTH) << reached;
      if (reached > 0) {
        EXPECT_TRUE(places.current >= 0 && places.current + 52 <= WIDTH) << reached;
      }
      if (hasNext) {
        EXPECT_TRUE(places.next >= 0 && places.next + 36 <= WIDTH) << reached;
      }
    }
  }
}

}  // namespace
