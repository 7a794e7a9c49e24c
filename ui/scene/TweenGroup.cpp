#include "ui/scene/TweenGroup.h"

namespace ui {

void TweenGroup::assemble() {
  Group::assemble();
  static const rt::Ref<IEaser> EASE = rt::make<Linear>(1, 0);
  tween_ = rt::make<ExtendedTween>(this);
  tween_->setEaser(EASE);
}

void TweenGroup::fade(const ExtendedTween::Property& alpha, int32_t duration, int32_t delay) {
  tween_->stop();
  tween_->clearCompleteFunctions();
  tween_->setProperties({alpha});
  tween_->setDuration(duration);
  tween_->setDelay(delay);
}

void TweenGroup::appear(int32_t duration, int32_t delay) {
  fade({.name = "alpha", .start = 0, .end = 1}, duration, delay);
  setAlpha(0);
  setIncludeAndVisible(true);
  tween_->start();
}

void TweenGroup::disappear(int32_t duration, int32_t delay) {
  fade({.name = "alpha", .end = 0}, duration, delay);
  tween_->addCompleteFunction({this, &TweenGroup::hide});
  tween_->start();
}

void TweenGroup::preRender(int time) {
  tween_->render(time);
  Group::preRender(time);
}

void TweenGroup::onRemoveFromStage() {
  Group::onRemoveFromStage();
  tween_->stop();
}

}  // namespace ui
