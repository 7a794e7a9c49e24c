#include "ui/scene/ImageMirrorHor.h"

namespace ui {

void ImageMirrorHor::assemble() {
  Group::assemble();
  leftImage_ = rt::make<Image>();
  rightImage_ = rt::make<Image>();
  add({leftImage_, rightImage_});
  setTexture(std::exchange(texture_, nullptr));
}

void ImageMirrorHor::setTexture(const rt::Ref<SubTexture>& texture) {
  texture_ = texture;
  leftImage_->setTexture(texture);
  rightImage_->setTexture(texture ? texture->reflectHor() : nullptr);
  if (texture) {
    leftImage_->place({.left = 0, .top = 0, .bottom = 0, .centerX = 0});
    rightImage_->place({.top = 0, .right = 0, .bottom = 0, .centerX = 0});
  }
  invalidate();
}

void ImageMirrorHor::setCustomShader(const rt::Ref<ICustomShader>& shader) {
  leftImage_->setCustomShader(shader);
  rightImage_->setCustomShader(shader);
}

void ImageMirrorHor::validateUp() { measureAs(texturesWidth(), texturesHeight()); }

}  // namespace ui
