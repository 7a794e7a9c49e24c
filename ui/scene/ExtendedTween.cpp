#include "ui/scene/ExtendedTween.h"

#include <stdexcept>

#include "runtime/Loop.h"
#include "runtime/Number.h"
#include "ui/core/ZeltoUI.h"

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

ExtendedTween::ExtendedTween(rt::Object* target, Properties properties, int32_t duration, double delay,
                             const rt::Ref<IEaser>& easer, const Completion& completion)
    : properties_(std::move(properties)),
      target_(target),
      hasTarget_(target != nullptr),
      duration_(duration),
      delay_(delay),
      easer_(easer) {
  if (completion) addCompleteFunction(completion);
}

void ExtendedTween::setTarget(rt::Object* target) {
  if (target_.get() == target && hasTarget_ == (target != nullptr)) return;
  target_ = target;
  hasTarget_ = target != nullptr;
  stop();
}

void ExtendedTween::setProperties(Properties properties) {
  properties_ = std::move(properties);
  if (initialized()) begin();
}

void ExtendedTween::setDuration(int32_t duration) {
  if (duration_ == duration) return;
  duration_ = duration;
  stop();
}

void ExtendedTween::setEaser(const rt::Ref<IEaser>& easer) {
  if (easer_ == easer) return;
  easer_ = easer;
  stop();
}

void ExtendedTween::start() {
  if (!hasTarget_) throw std::logic_error("ExtendedTween.play: !target");
  startClock();
}

void ExtendedTween::startClock() {
  BaseTween::start();
  startTime_ = rt::toInt32(static_cast<double>(rt::Loop::get().now()) + delay_);
}

void ExtendedTween::begin() {
  if (properties_.empty()) throw std::logic_error("ExtendedTween.play: !properties");
  rt::Ref<rt::Object> target = target_.lock();
  for (Property& property : properties_) {
    if (target) {
      property.bound.bind(*target, property.name);
      if (std::isnan(property.start)) {
        property.start = property.bound.read(*target);
      } else {
        property.bound.write(*target, property.start);
      }
    }
    if (std::isnan(property.end)) throw std::logic_error("Tween.play: endValue " + property.name + " == NaN");
    property.delta = property.end - property.start;
  }
}

void ExtendedTween::render(int time) {
  if (!isPlaying()) return;
  ZeltoUI::wake();
  const int32_t elapsed = ZeltoUI::between(startTime_, time);
  if (elapsed < 0) return;
  if (!initialized()) {
    try {
      begin();
    } catch (...) {
      stop();
      throw;
    }
    BaseTween::render(time);
    if (!isPlaying()) return;
  }
  bool isOver = elapsed >= duration_;
  double progress = isOver ? 1 : static_cast<double>(elapsed) / duration_;
  if (easer_ && !isOver) progress = easer_->ease(progress);
  if (rt::Ref<rt::Object> target = target_.lock()) {
    for (size_t i = 0; i < properties_.size(); ++i) {
      const Property& property = properties_[i];
      property.bound.write(*target, isOver ? property.end : property.start + progress * property.delta);
    }
  }
  if (isOver && isPlaying()) complete();
}

}  // namespace ui
