#include "ui/scene/MaskedImage.h"

namespace ui {

void MaskedImage::assemble() {
  DynamicImage::assemble();
  composed_ = rt::make<rt::Bitmap>(picture_->width(), picture_->height());
  setBitmapData(composed_);
}

void MaskedImage::moveMask(int32_t& offset, int32_t value) {
  if (offset == value) return;
  offset = value;
  changed_ = true;
  invalidate();
}

void MaskedImage::validateDown() {
  if (changed_ && composed_) {
    compose();
    updateTexture();
    changed_ = false;
  }
  DynamicImage::validateDown();
}

void MaskedImage::compose() {
  for (int y = 0; y < picture_->height(); ++y) {
    for (int x = 0; x < picture_->width(); ++x) {
      const int maskX = x - maskOffsetX_;
      const int maskY = y - maskOffsetY_;
      const bool isCovered = maskX >= 0 && maskX < mask_->width() && maskY >= 0 && maskY < mask_->height();
      const uint32_t color = picture_->at(x, y);
      const uint32_t alpha = isCovered ? (color >> 24) * (mask_->at(maskX, maskY) >> 24) / 255 : 0;
      composed_->at(x, y) = alpha == 0 ? 0 : alpha << 24 | (color & 0xFFFFFF);
    }
  }
}

void MaskedImage::dispose() {
  picture_ = mask_ = composed_ = nullptr;
  DynamicImage::dispose();
}

}  // namespace ui
