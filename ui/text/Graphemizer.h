#pragma once

#include <string>
#include <string_view>
#include <vector>

// Splits texts into graphemes, the pieces that are drawn as one picture and by which bitmap fonts key their glyphs.
//
// For most scripts that is one character with its accents, or one emoji. Devanagari is split into syllables, and a
// conjunct into its half consonants, each keyed as that half consonant followed by PA, and the full consonant with its
// signs.
namespace ui {

struct Grapheme {
  Grapheme(std::u16string_view key, size_t units);

  std::u16string text;  // the key of its glyph
  int length;           // the 16-bit units of the source that it stands for
  bool isDevanagari;
  bool isArabic;
};

class Graphemizer {
 public:
  static std::vector<Grapheme> graphemize(std::u16string_view text);

  // The key without its last sign, for fonts that lack the whole syllable; unchanged where there is nothing to take.
  static std::u16string_view removeDiakritic(std::u16string_view text);

  // Whether the key stands for half consonants alone, although it ends in PA.
  static bool isHalfForm(std::u16string_view key);
  // What shows them: with KA in place of PA, which fonts never melt into them. Leave the KA out of the picture.
  static constexpr char16_t KA = 0x0915;
  static std::u16string halfFormWithKa(std::u16string_view key);

  static constexpr bool isDevanagariCharCode(char16_t unit) { return unit > 0x900 && unit < 0x97F; }
};

}  // namespace ui
