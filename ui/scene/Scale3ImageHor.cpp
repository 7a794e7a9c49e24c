#include "ui/scene/Scale3ImageHor.h"

namespace ui {

void Scale3ImageHorBase::assemble() {
  Group::assemble();
  left_ = rt::make<Image>();
  center_ = static_cast<DisplayObject*>(centerClass_.create().get());
  right_ = rt::make<Image>();
  add({left_, center_, right_});
  setTexture(std::exchange(texture_, nullptr));
}

void Scale3ImageHorBase::setTexture(const rt::Ref<IScale3TextureHor>& texture) {
  texture_ = texture;
  left_->setTexture(texture ? texture->leftTexture() : nullptr);
  dynamic_cast<IImage&>(*center_).setTexture(texture ? texture->centerTexture() : nullptr);
  right_->setTexture(texture ? texture->rightTexture() : nullptr);
  if (texture) {
    left_->place({.top = 0, .bottom = 0});
    right_->place({.top = 0, .right = 0, .bottom = 0});
    center_->place({.top = 0, .bottom = 0});
    center_->setLeft(texture->leftTexture()->width);
    center_->setRight(texture->rightTexture()->width);
  }
  invalidate();
}

void Scale3ImageHorBase::setHideRightByWidth(bool hide) {
  if (hideRightByWidth_ == hide) return;
  hideRightByWidth_ = hide;
  invalidate();
}

void Scale3ImageHorBase::validateUp() { measureAs(texturesWidth(), texturesHeight()); }

void Scale3ImageHorBase::validateDown() {
  Group::validateDown();
  if (!hideRightByWidth_ || !texture_) return;
  right_->setVisible(width() >= texture_->leftTexture()->width + texture_->rightTexture()->width);
}

}  // namespace ui
