#include "core/utils/MathUtils.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace core;

TEST(MathUtils, RoundsAwayFromZero) {
  EXPECT_EQ(MathUtils::unsignedFloor(-2.7), -2);
  EXPECT_EQ(MathUtils::unsignedRound(-2.5), -3);
  EXPECT_EQ(MathUtils::unsignedRound(2.5), 3);
  EXPECT_EQ(MathUtils::unsignedCeil(-2.1), -3);
  for (auto* rounding : {MathUtils::unsignedFloor, MathUtils::unsignedRound, MathUtils::unsignedCeil}) {
    EXPECT_TRUE(std::isnan(rounding(-HUGE_VAL)));
  }
  EXPECT_EQ(MathUtils::sign(HUGE_VAL), 0);
}

TEST(MathUtils, MeasuresThePlane) {
  constexpr double PI = std::numbers::pi;
  EXPECT_DOUBLE_EQ(MathUtils::getAngleViaTwoPoints({0, 0}, {-1, -0.0}), PI);
  EXPECT_DOUBLE_EQ(MathUtils::getAngleViaTwoPoints({0, 0}, {0, 1}), PI / 2);
  EXPECT_DOUBLE_EQ(MathUtils::getAngleViaTwoPoints({0, 0}, {-1, -1}), -3 * PI / 4);
  EXPECT_TRUE(std::isnan(MathUtils::getAngleViaTwoPoints({1, 1}, {1, 1})));
  EXPECT_DOUBLE_EQ(MathUtils::distanceToRect({0, 0, 10, 10}, {5, 0}), 5);
  EXPECT_EQ(MathUtils::transformPoint({.a = 2, .b = 1, .c = 3, .d = 4, .tx = 5, .ty = 6}, 1, 2), (rt::Point{13, 15}));
}

TEST(MathUtils, FindsExtremesAndFactorials) {
  auto numbers = rt::list({1, rt::list({5, rt::list({7})}), "9", std::nan("")});
  EXPECT_EQ(MathUtils::max(numbers), 7);
  EXPECT_EQ(MathUtils::min(numbers), 1);
  EXPECT_TRUE(std::isnan(MathUtils::max(rt::list())));
  EXPECT_EQ(MathUtils::factorial(0), 1);
  EXPECT_EQ(MathUtils::factorial(5), 120);
  EXPECT_EQ(MathUtils::factorial(2.5), 2.5);
}
