#pragma once

#include <string>
#include <string_view>

#include "runtime/Bitmap.h"

namespace rt {

// A line of text as the device draws it, with whatever fonts it has.
struct DeviceText {
  // The size is in pixels. A family that isn't installed is replaced by a similar one, and so is each character that it
  // lacks.
  DeviceText(std::string_view text, const std::string& family, double size, uint32_t color);

  Ref<Bitmap> picture;  // at least one pixel; transparent around the letters
  int left = 0;         // of the picture from the pen
  int top = 0;          // of the picture from the top of the line
  double width = 0;     // how far the pen moves on
  double ascent = 0;    // from the top of the line to the baseline
};

}  // namespace rt
