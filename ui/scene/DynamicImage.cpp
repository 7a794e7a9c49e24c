#include "ui/scene/DynamicImage.h"

#include "ui/core/AssetManager.h"
#include "ui/core/BitmapDataTexture.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

void DynamicImage::setBitmapData(const rt::Ref<rt::Bitmap>& bitmap) {
  loopProtect_ = 0;
  bitmap_ = bitmap;
  ZeltoUI::instance->listen(ZeltoUIEvent::LOST_CONTEXT, this, &DynamicImage::build);
  build();
}

void DynamicImage::freeTexture() {
  if (texture() && texture()->atlasTexture->texture()) {
    ZeltoUI::instance->assetManager()->disposeTexture(texture()->atlasTexture->texture());
  }
}

void DynamicImage::build() {
  freeTexture();
  if (!bitmap_ || ZeltoUI::instance->isContextDisposed()) return;
  auto native = BitmapDataTexture::createNative(*bitmap_);
  if (!native) return;
  auto atlas = rt::make<AtlasTexture>("DynamicImage", native, native->width(), native->height());
  setTexture(rt::make<SubTexture>(atlas, 0, 0, bitmap_->width(), bitmap_->height()));
}

void DynamicImage::updateTexture() {
  if (!texture() || !texture()->atlasTexture->isReady()) return;
  try {
    BitmapDataTexture::upload(*texture()->atlasTexture->texture(), *bitmap_);
    invalidate();
    loopProtect_ = 0;
  } catch (const std::exception&) {
    if (loopProtect_ == LOOP_ESCAPE) {
      loopProtect_ = 0;
    } else {
      ++loopProtect_;
      build();
    }
  }
}

void DynamicImage::dispose() {
  ZeltoUI::instance->unlisten(ZeltoUIEvent::LOST_CONTEXT, this, &DynamicImage::build);
  freeTexture();
  bitmap_ = nullptr;
  Image::dispose();
}

// ---- MaskedImage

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
