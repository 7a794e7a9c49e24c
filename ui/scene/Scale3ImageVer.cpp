#include "ui/scene/Scale3ImageVer.h"

namespace ui {

void Scale3ImageVerBase::assemble() {
  Group::assemble();
  top_ = rt::make<Image>();
  middle_ = static_cast<DisplayObject*>(middleClass_.create().get());
  bottom_ = rt::make<Image>();
  add({top_, middle_, bottom_});
  setTexture(std::exchange(texture_, nullptr));
}

void Scale3ImageVerBase::setTexture(const rt::Ref<IScale3TextureVer>& texture) {
  texture_ = texture;
  top_->setTexture(texture ? texture->topTexture() : nullptr);
  dynamic_cast<IImage&>(*middle_).setTexture(texture ? texture->middleTexture() : nullptr);
  bottom_->setTexture(texture ? texture->bottomTexture() : nullptr);
  if (texture) {
    top_->place({.left = 0, .right = 0});
    bottom_->place({.left = 0, .right = 0, .bottom = 0});
    middle_->place({.left = 0, .right = 0});
    middle_->setTop(texture->topTexture()->height);
    middle_->setBottom(texture->bottomTexture()->height);
  }
  invalidate();
}

rt::Ref<Scale3ImageVerBase> Scale3ImageVerBase::reflectHor() const {
  auto mirrored = rt::make<Scale3ImageVerBase>(middleClass_, texture_);
  for (DisplayObject* piece : {static_cast<DisplayObject*>(mirrored->top_.get()), mirrored->middle_.get(),
                               static_cast<DisplayObject*>(mirrored->bottom_.get())}) {
    auto& image = dynamic_cast<IImage&>(*piece);
    image.setTexture(image.texture()->reflectHor());
  }
  return mirrored;
}

void Scale3ImageVerBase::validateUp() { measureAs(texturesWidth(), texturesHeight()); }

void Scale3ImageVerBase::validateDown() {
  Group::validateDown();
  if (!hideTopByHeight_ || !texture_) return;
  top_->setVisible(height() >= texture_->topTexture()->height + texture_->bottomTexture()->height);
}

}  // namespace ui
