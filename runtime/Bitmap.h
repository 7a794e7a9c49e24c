#pragma once

#include <cstdint>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/Object.h"

namespace rt {

// A picture in memory, four bytes a pixel (blue, green, red, alpha), row by row from the top left. As a number a pixel
// reads 0xAARRGGBB. Colours are not multiplied by alpha; the GPU's upload does that.
class Bitmap : public Object {
 public:
  Bitmap(int width, int height, uint32_t color = 0)
      : width_(width), height_(height), pixels(static_cast<size_t>(width) * static_cast<size_t>(height), color) {}
  Bitmap(int width, int height, std::vector<uint32_t> content)
      : width_(width), height_(height), pixels(std::move(content)) {}

  int width() const { return width_; }
  int height() const { return height_; }
  uint32_t& at(int x, int y) {
    return pixels[static_cast<size_t>(y) * static_cast<size_t>(width_) + static_cast<size_t>(x)];
  }
  uint32_t at(int x, int y) const { return const_cast<Bitmap*>(this)->at(x, y); }

  // Areas and places are cut to whole pixels; what lies outside of a picture is left out.

  void fill(const Rectangle& area, uint32_t color);
  // Puts a part of another picture here, with its top left corner at the place: in place of what is there, or over it.
  enum class Copy : uint8_t { Replace, Over };
  void copy(const Bitmap& source, const Rectangle& part, const Point& place, Copy how = Copy::Replace);

 private:
  int width_;
  int height_;

 public:
  std::vector<uint32_t> pixels;
};

// Colours multiplied by their alpha, as painters and the GPU want them, and back.
uint32_t premultiplied(uint32_t pixel) noexcept;
uint32_t unmultiplied(uint32_t pixel) noexcept;

}  // namespace rt
