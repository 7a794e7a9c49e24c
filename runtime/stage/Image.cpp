#include "runtime/stage/Image.h"

namespace rt {

void Image::setBitmap(Ref<Bitmap> value) {
  if (bitmap() == value) return;
  texture_ = Texture(std::move(value));
  markChanged();
}

void Image::bitmapChanged() {
  texture_.refresh();
  markChanged();
}

void Image::setSmoothing(bool value) {
  if (smoothing_ == value) return;
  smoothing_ = value;
  markChanged();
}

Rectangle Image::ownBounds() const {
  if (!bitmap()) return {};
  return {0, 0, static_cast<double>(bitmap()->width()), static_cast<double>(bitmap()->height())};
}

void Image::drawOwn(Painter& painter) const {
  if (bitmap()) painter.picture(texture_, smoothing_);
}

}  // namespace rt
