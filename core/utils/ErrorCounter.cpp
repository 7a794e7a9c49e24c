#include "core/utils/ErrorCounter.h"

#include "runtime/stage/Shape.h"
#include "runtime/stage/Stage.h"
#include "runtime/stage/TouchEvent.h"

namespace core {

void ErrorCounter::assemble() {
  auto square = rt::make<rt::Shape>();
  square->rectangle({0, 0, 18, 18}, 0xFFFF0000);
  addChild(square);
  text_ = rt::make<rt::TextField>();
  text_->setDefaultTextFormat({.color = 0xFFFFFF, .bold = true});
  text_->setAutoSize(rt::AutoSize::Left);
  text_->setSelectable(false);
  addChild(text_);
  setMouseChildren(false);
  timer_ = rt::make<rt::Timer>(200);
  timer_->listen(rt::Timer::TIMER, this, &ErrorCounter::blink);
}

void ErrorCounter::count(rt::Stage& stage) {
  stage_ = &stage;
  text_->setText("#" + std::to_string(++errors_));
  once(rt::TouchEvent::TAP, this, &ErrorCounter::putAway);
  timer_->start();
}

void ErrorCounter::stop() {
  timer_->stop();
  text_->setVisible(true);
}

void ErrorCounter::blink() {
  text_->setVisible(!text_->visible());
  if (stage_) stage_->addChild(rt::Ref(this));
}

void ErrorCounter::putAway() {
  timer_->stop();
  removeFromParent();
  errors_ = 0;
  text_->setText("#0");
}

}  // namespace core
