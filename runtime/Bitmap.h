#pragma once

#include <cstdint>
#include <vector>

#include "runtime/Object.h"

namespace rt {

// A picture in memory, four bytes a pixel (blue, green, red, alpha), row by row from the top left. As a number a pixel
// reads 0xAARRGGBB. Colours are not multiplied by alpha; the GPU's upload does that.
class Bitmap : public Object {
 public:
  Bitmap(int width, int height, uint32_t color = 0)
      : width_(width), height_(height), pixels(static_cast<size_t>(width) * static_cast<size_t>(height), color) {}

  int width() const { return width_; }
  int height() const { return height_; }
  uint32_t& at(int x, int y) {
    return pixels[static_cast<size_t>(y) * static_cast<size_t>(width_) + static_cast<size_t>(x)];
  }
  uint32_t at(int x, int y) const { return const_cast<Bitmap*>(this)->at(x, y); }

 private:
  int width_;
  int height_;

 public:
  std::vector<uint32_t> pixels;
};

}  // namespace rt
