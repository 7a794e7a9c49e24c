#include <gtest/gtest.h>

#include <cmath>

#include "core/utils/quarnzelto/StringUtils.h"
#include "core/utils/zelto/StringUtils.h"

using core::quarnzelto::StringUtils;
using Texts = core::zelto::StringUtils;

TEST(StringUtils, TextHashesAreStable) {
  EXPECT_EQ(Texts::hash(""), 0u);
  EXPECT_EQ(Texts::hash("a"), 3392050242u);
  EXPECT_EQ(Texts::hash("abc"), 3977453403u);
}

TEST(StringUtils, RecognisesNumbers) {
  for (const char* text : {"-0.5", "12", "007"}) EXPECT_TRUE(Texts::looksLikeNumber(text)) << text;
  for (const char* text : {"", "-", "+1", "1.", ".5", "1e3", " 1", "1 ", "1.2.3"}) {
    EXPECT_FALSE(Texts::looksLikeNumber(text)) << text;
  }
}

TEST(StringUtils, WritesSizes) {
  EXPECT_EQ(Texts::byteSizeToStr(1023), "1023 bytes");
  EXPECT_EQ(Texts::byteSizeToStr(1536), "1.500 Kb");
  EXPECT_EQ(Texts::speedSizeToStr(1048576), "1.000 Mb/s");
  EXPECT_EQ(Texts::speedSizeToStr(12), "12 b/s");
  EXPECT_EQ(Texts::byteSizeToStr(1073741824), std::nullopt);
}

TEST(StringUtils, WritesNumbers) {
  EXPECT_EQ(StringUtils::formatNumber(1234567.891), "1 234 567,891");
  EXPECT_EQ(StringUtils::formatNumber(1234.5, 2), "1 234,50");
  EXPECT_EQ(StringUtils::formatNumber(2.999, 2), "2,99");
  EXPECT_EQ(StringUtils::formatNumber(1234.9, 0), "1 234");
  EXPECT_EQ(StringUtils::formatNumber(-0.5), "-0,5");
  EXPECT_EQ(StringUtils::formatNumber(999, 1), "999,0");
  EXPECT_EQ(StringUtils::formatColor(0xFF8800), "#ff8800");
  EXPECT_EQ(StringUtils::formatColor(0x80FF8800), "#80ff8800");
  EXPECT_EQ(StringUtils::formatColor(1), "#000001");
}

TEST(StringUtils, ReadsAndWritesRomanNumerals) {
  EXPECT_EQ(StringUtils::arabic2roman(1994), "MCMXCIV");
  EXPECT_EQ(StringUtils::arabic2roman(3.7), "III");
  EXPECT_EQ(StringUtils::arabic2roman(HUGE_VAL), "");
  EXPECT_EQ(StringUtils::roman2arabic("MCMXCIV"), 1994);
  EXPECT_EQ(StringUtils::roman2arabic("xiv"), 14);
  EXPECT_EQ(StringUtils::roman2arabic("IM"), 999);
  EXPECT_TRUE(std::isnan(StringUtils::roman2arabic("XA")));
}

TEST(StringUtils, PadsJoinsAndFinds) {
  EXPECT_EQ(StringUtils::padLeft("я", "ab", 4), "ababя");
  EXPECT_EQ(StringUtils::padLeft("7", "", 3), "  7");
  EXPECT_EQ(StringUtils::joinWithSpace({"a", nullptr, 5}), "a  5");
  EXPECT_EQ(StringUtils::simpleHTML("x", "b"), "<b>x</b>");
  EXPECT_EQ(StringUtils::indexOfAny("abcabc", {"", "longer than it", "c", "a"}), 2);
  EXPECT_EQ(StringUtils::indexOfAny("яc", {"c"}), 1);
  EXPECT_EQ(StringUtils::indexOfAny("abc", {"x"}), -1);
}
