#include "poker/mobile/table/scene/RespectGestureIcon.h"

#include "poker/mobile/table/scene/RespectTextures.h"

namespace poker {

void RespectGestureIcon::describe(rt::Members<RespectGestureIcon>& members) {
  members.property<&RespectGestureIcon::positionX, &RespectGestureIcon::setPositionX>("positionX");
  members.property<&RespectGestureIcon::positionY, &RespectGestureIcon::setPositionY>("positionY");
}

void RespectGestureIcon::assemble() {
  Group::assemble();
  place({.wide = 100, .high = 100});
  add({ui(image_, {.left = 0, .top = 0}).image(RespectTextures::respectBigTexture())});
  setVisible(false);
}

void RespectGestureIcon::preRender(int time) {
  for (const rt::Ref<ui::ExtendedTween>& tween : {flight_, fade_}) {
    if (tween) tween->render(time);
  }
  Group::preRender(time);
}

void RespectGestureIcon::setPosition(double x, double y) {
  position_ = {x, y};
  image_->setLeft(static_cast<int32_t>(x) - xGlobal());
  image_->setTop(static_cast<int32_t>(y) - yGlobal());
}

void RespectGestureIcon::flyTo(const rt::Point& point, int32_t duration, const ui::Completion& callback) {
  flight_ = rt::make<ui::ExtendedTween>(
      this, ui::ExtendedTween::Properties{{"positionX", position_.x, point.x}, {"positionY", position_.y, point.y}},
      duration, 0, rt::make<ui::Linear>(1, 0), callback);
  flight_->start();
}

void RespectGestureIcon::show(const ui::Completion& callback) {
  updateVisibility(true, 0);
  fade(0, 1, callback);
}

void RespectGestureIcon::fade(double from, double to, const ui::Completion& callback) {
  fade_ = rt::make<ui::ExtendedTween>(image_.get(), ui::ExtendedTween::Properties{{"alpha", from, to}}, FADE_DURATION,
                                      0, rt::make<ui::Linear>(1, 0), callback);
  fade_->start();
}

void RespectGestureIcon::updateVisibility(bool visible, double alpha) {
  setVisible(visible);
  setAlpha(alpha);
}

}  // namespace poker
