#include "runtime/stage/Fonts.h"

#include <fontconfig/fontconfig.h>
#include <gtest/gtest.h>

#include "runtime/stage/TextField.h"

using namespace rt;

namespace {

std::string fileOf(const char* font) {
  FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>(font));
  FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
  FcDefaultSubstitute(wanted);
  FcResult result = FcResultMatch;
  FcPattern* found = FcFontMatch(nullptr, wanted, &result);
  FcChar8* file = nullptr;
  FcPatternGetString(found, FC_FILE, 0, &file);
  std::string path = reinterpret_cast<const char*>(file);
  FcPatternDestroy(found);
  FcPatternDestroy(wanted);
  return path;
}

double widthOf(const TextFormat& format) {
  auto field = make<TextField>();
  field->setDefaultTextFormat(format);
  field->setText("Wide letters");
  return field->textWidth();
}

}  // namespace

TEST(FontsTest, FindsTheApplicationsFontsByTheirNames) {
  ASSERT_TRUE(Fonts::add("own_bold", fileOf("Liberation Mono:bold")));
  EXPECT_EQ(widthOf({.font = "own_bold"}), widthOf({.font = "Liberation Mono", .bold = true}));
  EXPECT_NE(widthOf({.font = "own_bold"}), widthOf({.font = "Liberation Sans", .bold = true}));
  EXPECT_FALSE(Fonts::add("none", "no such file"));
  EXPECT_EQ(widthOf({.font = "none"}), widthOf({.font = ""})) << "an unknown font is the device's choice";
}
