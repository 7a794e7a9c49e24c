#include "ui/controls/BaseProgressBar.h"

#include <algorithm>

#include "runtime/Number.h"

namespace ui {

void BaseProgressBar::setValue(double value) { change(value_, std::max(std::min(value, maximum_), minimum_)); }

void BaseProgressBar::change(double& field, double value) {
  if (field == value) return;
  field = value;
  update();
  dispatch(rt::Event::CHANGE);
}

void BaseProgressBar::setFillSkin(const rt::Ref<DisplayObject>& skin) {
  if (fillSkin_ == skin) return;
  if (fillSkin_) fillSkin_->removeFromParent();
  fillSkin_ = skin;
  if (fillSkin_) {
    fillSkin_->setClipContent(true);
    fillSkin_->place({.wide = 100, .high = 100});
    addChild(fillSkin_);
  }
  update();
}

void HorizontalProgressBar::update() {
  if (!fillSkin()) return;
  int32_t filled = rt::toInt32(percent() * 100);
  fillSkin()->setVisible(filled > 0);
  if (filled > 0) fillSkin()->setPercentWidth(filled);
}

}  // namespace ui
