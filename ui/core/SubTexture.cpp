#include "ui/core/SubTexture.h"

#include <utility>

#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

SubTexture::SubTexture(rt::Ref<AtlasTexture> atlas, int left, int top, int w, int h, int framedX, int framedY,
                       double offsetX, double offsetY)
    : atlasTexture(std::move(atlas)) {
  setParams(left, top, w, h, framedX, framedY, offsetX, offsetY);
}

void SubTexture::setParams(int left, int top, int w, int h, int framedX, int framedY, double offsetX, double offsetY) {
  x = left;
  y = top;
  width = w;
  height = h;
  frameX = framedX;
  frameY = framedY;
  offsetX_ = offsetX;
  offsetY_ = offsetY;
  double u = (x + offsetX) * atlasTexture->kx;
  double v = (y + offsetY) * atlasTexture->ky;
  u0 = static_cast<float>(u);
  v0 = static_cast<float>(v);
  u1 = static_cast<float>(u + width * atlasTexture->kx);
  v1 = static_cast<float>(v + height * atlasTexture->ky);
}

rt::Ref<SubTexture> SubTexture::clone() const {
  return rt::make<SubTexture>(atlasTexture, x, y, width, height, frameX, frameY, offsetX_, offsetY_);
}

rt::Ref<SubTexture> SubTexture::reflectHor() const {
  auto mirrored = clone();
  std::swap(mirrored->u0, mirrored->u1);
  mirrored->v0 = v0;
  mirrored->v1 = v1;
  return mirrored;
}

rt::Ref<SubTexture> SubTexture::reflectVer() const {
  auto mirrored = clone();
  std::swap(mirrored->v0, mirrored->v1);
  mirrored->u0 = u0;
  mirrored->u1 = u1;
  return mirrored;
}

void SubTexture::dispose(bool disposeTexture) {
  if (std::exchange(disposed_, true)) return;
  if (disposeTexture) ZeltoUI::instance->assetManager()->disposeTexture(atlasTexture->texture());
  dispatch(DISPOSE);
}

}  // namespace ui
