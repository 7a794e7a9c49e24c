#pragma once

#include <string>
#include <string_view>

// Writes connected Arabic with the contextual letter forms of Unicode's presentation blocks, because bitmap fonts hold
// one glyph for each code point. Works on one line in logical order; `RTLProcessor` turns the result around.
//
// Marks keep their places and do not interrupt the joining of the letters around them.
namespace ui {

class ArabicProcessor {
 public:
  // The line with every letter in its isolated, initial, medial or final form, and with the ligatures of lam and alef.
  static std::u16string reshape_sentence(std::u16string_view line);

  static bool is_haraka(char16_t unit);
  // A sign that stands above or below the letter that it follows, and takes no room of its own.
  static bool isMark(char16_t unit) { return (unit >= 0x064B && unit <= 0x065F) || unit == 0x0670; }
  // A letter that is shaped, or a mark.
  static bool is_arabic_character(char16_t unit);
  // A code of the Arabic blocks, shaped or not.
  static bool isArabicCode(char32_t code);
};

}  // namespace ui
