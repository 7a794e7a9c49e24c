#include "ui/scene/Tween.h"

#include <stdexcept>

#include "runtime/Loop.h"
#include "runtime/Number.h"

namespace ui {

namespace {

[[noreturn]] void reportMissing(std::string_view property) {
  throw std::invalid_argument("Tween.play: target hasn't property " + std::string(property));
}

}  // namespace

void TweenTarget::bind(const rt::Object& object, const std::string& property) {
  property_ = object.classInfo().property(property);
  if (!property_ || !property_->setNumber) reportMissing(property);
}

double TweenTarget::read(const rt::Object& object) const {
  if (!property_->number) reportMissing(property_->name);
  return property_->number(object);
}

Tween::Tween(rt::Object* target, std::string_view property, double startValue, double endValue, int32_t duration,
             double delay, const rt::Ref<IEaser>& easer, const Completion& completion)
    : target_(target),
      hasTarget_(target != nullptr),
      property_(property),
      startValue_(startValue),
      endValue_(endValue),
      duration_(duration),
      delay_(delay),
      easer_(easer) {
  if (completion) addCompleteFunction(completion);
}

void Tween::setTarget(rt::Object* target) {
  if (target_.get() == target && hasTarget_ == (target != nullptr)) return;
  target_ = target;
  hasTarget_ = target != nullptr;
  stop();
}

void Tween::setProperty(std::string_view property) {
  if (property_ == property) return;
  property_ = property;
  stop();
}

void Tween::setStartValue(double value) {
  if (startValue_ == value) return;
  startValue_ = value;
  stop();
}

void Tween::setEndValue(double value) {
  if (endValue_ == value) return;
  endValue_ = value;
  stop();
}

void Tween::setDuration(int32_t duration) {
  if (duration_ == duration) return;
  duration_ = duration;
  stop();
}

void Tween::setEaser(const rt::Ref<IEaser>& easer) {
  if (easer_ == easer) return;
  easer_ = easer;
  stop();
}

void Tween::start() {
  BaseTween::start();
  startTime_ = rt::toInt32(static_cast<double>(rt::Loop::get().now()) + delay_);
}

void Tween::begin() {
  if (!hasTarget_) throw std::logic_error("Tween.play: !target");
  if (property_.empty()) throw std::logic_error("Tween.play: !property");
  rt::Ref<rt::Object> target = target_.lock();
  if (target) {
    bound_.bind(*target, property_);
    if (std::isnan(startValue_)) startValue_ = bound_.read(*target);
  }
  if (std::isnan(endValue_)) throw std::logic_error("Tween.play: endValue == NaN");
  difference_ = endValue_ - startValue_;
  if (target) bound_.write(*target, startValue_);
}

void Tween::render(int time) {
  if (!isPlaying()) return;
  int32_t elapsed = time - startTime_;
  if (elapsed < 0) return;
  if (!initialized()) {
    begin();
    BaseTween::render(time);
    if (!isPlaying()) return;
  }
  bool isOver = elapsed >= duration_;
  double value = endValue_;
  if (!isOver) {
    double progress = static_cast<double>(elapsed) / duration_;
    value = startValue_ + (easer_ ? easer_->ease(progress) : progress) * difference_;
  }
  if (rt::Ref<rt::Object> target = target_.lock()) bound_.write(*target, value);
  if (isOver && isPlaying()) complete();
}

}  // namespace ui
