#include "ui/controls/SliderProgressBar.h"

#include "runtime/Number.h"

namespace ui {

void SliderProgressBar::setDirection(Direction direction) {
  if (direction_ == direction) return;
  direction_ = direction;
  invalidate();
}

void SliderProgressBar::setProgress(double progress) {
  if (progress_ == progress) return;
  progress_ = progress;
  invalidate();
}

void SliderProgressBar::setFillSkin(const rt::Ref<DisplayObject>& skin) {
  if (fillSkin_ == skin) return;
  if (fillSkin_) fillSkin_->removeFromParent();
  fillSkin_ = skin;
  if (fillSkin_) addChild(fillSkin_);
}

void SliderProgressBar::validateDown() {
  const auto placeSkin = [this](DisplayObject* skin, const ClipRect* clip) {
    if (skin) skin->placeInternal(0, 0, xGlobal(), yGlobal(), width(), height(), clip);
  };
  placeSkin(backgroundSkin(), clipRect());

  ClipRect seen{xGlobal(), yGlobal(), xGlobal() + width(), yGlobal() + height()};
  if (direction_ == Direction::Horizontal) {
    seen.x2 = rt::toInt32(xGlobal() + width() * progress_);
  } else {
    seen.y1 = rt::toInt32(yGlobal() + height() * (1 - progress_));
  }
  if (clipRect()) seen = ClipRect::intersection(seen, *clipRect());
  placeSkin(fillSkin_.get(), &seen);
}

}  // namespace ui
