#pragma once

#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "runtime/stage/DisplayObject.h"

typedef struct _cairo cairo_t;  // NOLINT: the library's own declaration

namespace rt {

// A picture as it is drawn: multiplied by its alpha. That happens at the first drawing.
class Texture {
 public:
  Texture() = default;
  explicit Texture(Ref<Bitmap> bitmap) : bitmap_(std::move(bitmap)) {}

  const Ref<Bitmap>& bitmap() const { return bitmap_; }
  void refresh() { pixels_.clear(); }
  const uint32_t* pixels() const;

 private:
  Ref<Bitmap> bitmap_;
  mutable std::vector<uint32_t> pixels_;
};

// Draws the display list into memory.
class Painter {
 public:
  // Pixels are multiplied by their alpha and belong to somebody else.
  Painter(uint32_t* pixels, int width, int height);
  ~Painter();
  Painter(const Painter&) = delete;
  Painter& operator=(const Painter&) = delete;

  // Empties a part of whole pixels and has nothing drawn elsewhere from now on.
  void renew(const Rectangle& part);
  // Whether it matters what covers that area of the target.
  bool wants(const Rectangle& covered) const { return !part_ || !covered.intersected(*part_).isEmpty(); }

  void save();
  void restore();
  void transform(const Matrix& matrix);
  void clip(const Rectangle& area);

  void fill(const Rectangle& area, uint32_t color, double cornerRadius = 0);
  void picture(const Texture& texture, bool smoothing);
  void tile(const Rectangle& area, const Texture& texture, bool smoothing);
  cairo_t* context() { return context_; }  // for texts

  // What is drawn between the two is put down as one, over its shadows.
  void begin(const Rectangle& bounds);
  void end(double alpha, Blend blend, std::span<const Shadow> shadows);
  // Leaves of the present group only what `draw` covers.
  void mask(const std::function<void()>& draw);

 private:
  void pattern(const Texture& texture, bool smoothing, bool repeat);

  cairo_t* context_;
  std::optional<Rectangle> part_;
};

}  // namespace rt
