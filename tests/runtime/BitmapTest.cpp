#include "runtime/Bitmap.h"

#include <gtest/gtest.h>

using namespace rt;

TEST(BitmapTest, CopiesOnlyTheAreaInsideBothPictures) {
  auto source = make<Bitmap>(4, 4, 0xFF112233);
  source->at(3, 3) = 0x80FFFFFF;
  auto target = make<Bitmap>(4, 4, 0xFF000000);
  target->copy(*source, {2, 2, 10, 10}, {-1, 3});
  EXPECT_EQ(target->at(0, 3), 0xFF112233u) << "the first column is clipped at the left edge";
  EXPECT_EQ(target->at(1, 3), 0xFF000000u);
  target->copy(*source, {3, 3, 1, 1}, {0, 0}, Bitmap::Copy::Over);
  EXPECT_EQ(target->at(0, 0), 0xFF808080u);
  target->copy(*source, {3, 3, 1, 1}, {0, 0});
  EXPECT_EQ(target->at(0, 0), 0x80FFFFFFu);
  target->copy(*source, {0, 0, 4, 4}, {40, 0});
}
