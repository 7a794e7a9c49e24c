#pragma once

#include <cstdint>
#include <string>

#include "runtime/Object.h"
#include "ui/core/Color.h"

namespace ui {

enum class TextAlign : uint8_t { Left, Center, Right };

// The look of a text. One object serves many labels. Nothing watches it: a change shows when a label next parses or
// lays out its text.
class ZeltoTextFormat : public rt::Object {
 public:
  explicit ZeltoTextFormat(std::string fontName, uint32_t colorUint = 0xFFFFFF, double alpha = 1,
                           TextAlign textAlign = TextAlign::Left);

  const std::string fontName;  // of a font that the asset manager holds
  const int size;              // the last number in the font's name, 0 where there is none
  const uint32_t colorUint;    // 0xRRGGBB
  const double alpha;
  const TextAlign textAlign;

  // Its alpha is that of the label that was parsed last.
  Color color;
  double lineSpace = 1;  // multiplies the distance of lines
};

}  // namespace ui
