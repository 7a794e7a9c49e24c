#include "ui/controls/SliderBase.h"

#include <algorithm>
#include <cmath>

#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

void SliderBase::assemble() {
  Group::assemble();
  setTouchable(true);
  if (rt::Ref<SliderProgressBar> bar = getProgressBar()) {
    progressBar_ = bar.get();
    addChild(bar);
  }
  rt::Ref<Group> container = getThumbContainer();
  thumbContainer_ = container.get();
  if (container != this) addChild(container);
  setThumb(getThumb());
}

void SliderBase::setThumb(const rt::Ref<SliderThumb>& thumb) {
  if (thumb_ == thumb) return;
  if (thumb_) {
    thumb_->unlisten(rt::Event::CHANGE, this, &SliderBase::onThumbChange);
    thumb_->removeFromParent();
  }
  thumb_ = thumb;
  thumb_->setIsEnabled(isEnable_);
  thumb_->listen(rt::Event::CHANGE, this, &SliderBase::onThumbChange);
  thumbContainer_->addChild(thumb_);
}

void SliderBase::setIsEnable(bool enabled) {
  if (isEnable_ == enabled) return;
  isEnable_ = enabled;
  thumb_->setIsEnabled(enabled);
}

// ---- Value

namespace {
// Rounds halves up.
double rounded(double number) { return std::floor(number + 0.5); }
}  // namespace

void SliderBase::setValue(double value) {
  value = rounded(value);
  if (thumbStep != 0) value = rounded(value / thumbStep) * thumbStep;
  value = value > maximum_ ? maximum_ : std::max(value, minimum_);
  if (value_ == value) return;
  value_ = value;
  thumb_->setValue(value);
  update();
  dispatch(rt::Event::CHANGE);
}

void SliderBase::setMinimum(double minimum) {
  if (minimum_ == minimum) return;
  minimum_ = minimum;
  update();
  dispatch(rt::Event::CHANGE);
}

void SliderBase::setMaximum(double maximum) {
  if (maximum_ == maximum) return;
  maximum_ = maximum;
  setValue(std::min(value_, maximum_));
  update();
  dispatch(rt::Event::CHANGE);
}

void SliderBase::validateDown() {
  Group::validateDown();
  update();
}

void SliderBase::update() {
  if (progressBar_) progressBar_->setProgress(percent());
}

void SliderBase::setValueAt(int32_t place, int32_t way) {
  if (way <= 0) return;
  setValue(std::clamp(place, 0, way) * (maximum_ - minimum_) / way + minimum_);
}

void SliderBase::touchEnd(bool inside) {
  if (!inside || !progressBar_ || !isEnable_) return;
  const TouchManager* touches = ZeltoUI::instance->touchManager();
  bool grows = progressBar_->direction() == SliderProgressBar::Direction::Horizontal
                   ? touches->xMouse() > thumb_->seenAt().x
                   : touches->yMouse() <= thumb_->seenAt().y;
  setValue(value_ + (grows ? step : -step));
}

}  // namespace ui
