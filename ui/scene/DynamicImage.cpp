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
  if (!texture() || !texture()->atlasTexture->isReady()) return build();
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

}  // namespace ui
