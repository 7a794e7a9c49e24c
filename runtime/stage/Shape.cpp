#include "runtime/stage/Shape.h"

namespace rt {

Shape& Shape::rectangle(const Rectangle& area, uint32_t color, double cornerRadius) {
  fills_.push_back({.area = area, .color = color, .cornerRadius = cornerRadius});
  markChanged();
  return *this;
}

Shape& Shape::tile(const Rectangle& area, const Ref<Bitmap>& picture, bool smoothing) {
  fills_.push_back({.area = area, .picture = Texture(picture), .smoothing = smoothing});
  markChanged();
  return *this;
}

void Shape::clear() {
  if (fills_.empty()) return;
  fills_.clear();
  markChanged();
}

Rectangle Shape::ownBounds() const {
  Rectangle all;
  for (const Fill& fill : fills_) all = all.united(fill.area);
  return all;
}

void Shape::drawOwn(Painter& painter) const {
  for (const Fill& fill : fills_) {
    if (fill.picture.bitmap()) {
      painter.tile(fill.area, fill.picture, fill.smoothing);
    } else {
      painter.fill(fill.area, fill.color, fill.cornerRadius);
    }
  }
}

}  // namespace rt
