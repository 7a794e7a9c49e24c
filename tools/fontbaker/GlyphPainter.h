#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The coverage of one glyph, placed by its distance from the pen and from the baseline.
struct Glyph {
  int width = 0;
  int height = 0;
  int left = 0;
  int top = 0;  // of the picture, above the baseline
  double advance = 0;
  std::vector<uint8_t> coverage;
};

// Draws the keys of a bitmap font with the free fonts of the machine. The first family that has all of a key's
// characters draws it.
class GlyphPainter {
 public:
  GlyphPainter(const std::vector<std::string>& families, bool bold, double pixels);
  ~GlyphPainter();

  // False where no family has the key.
  bool draw(std::u16string_view key, Glyph& glyph);

 private:
  struct Face;
  std::vector<std::unique_ptr<Face>> faces_;
};
