#include "runtime/stage/Fonts.h"

#include "runtime/stage/TextField.h"
#include "tests/support/Support.h"

using namespace rt;

namespace {

double widthOf(const TextFormat& format) {
  auto field = make<TextField>();
  field->setDefaultTextFormat(format);
  field->setText("Wide letters");
  return field->textWidth();
}

}  // namespace

TEST(FontsTest, FindsTheApplicationsFontsByTheirNames) {
  ASSERT_TRUE(Fonts::add("own_bold", fontFile("Liberation Mono:bold")));
  EXPECT_EQ(widthOf({.font = "own_bold"}), widthOf({.font = "Liberation Mono", .bold = true}));
  EXPECT_NE(widthOf({.font = "own_bold"}), widthOf({.font = "Liberation Sans", .bold = true}));
  EXPECT_FALSE(Fonts::add("none", "no such file"));
  EXPECT_EQ(widthOf({.font = "none"}), widthOf({.font = ""})) << "an unknown font is the device's choice";
}
