#pragma once

#include <cmath>
#include <string>

#include "ui/scene/BaseTween.h"
#include "ui/scene/Easers.h"

namespace ui {

// A number of an object, as tweens write it: found by its name once, written by one indirect call.
class TweenTarget {
 public:
  // Both throw where the object has no such number, the second also where it can only be written.
  void bind(const rt::Object& object, const std::string& property);
  double read(const rt::Object& object) const;
  void write(rt::Object& object, double value) const { property_->setNumber(object, value); }

 private:
  const rt::Property* property_ = nullptr;
};

// Moves one property of an object from one value to another.
//
//   fade_ = rt::make<Tween>(this, "alpha", 0, 1, 300);
//   fade_->start();
//
// Without a start value it begins with what the property is then, and keeps that for later plays. An object that dies
// meanwhile doesn't keep the tween from completing. Setting another value of anything but the delay stops the tween.
class Tween : public BaseTween {
 public:
  static constexpr int32_t default_duration = 1000;

  explicit Tween(rt::Object* target = nullptr, std::string_view property = {}, double startValue = NAN,
                 double endValue = NAN, int32_t duration = default_duration, double delay = 0,
                 const rt::Ref<IEaser>& easer = nullptr, const Completion& completion = {});

  rt::Object* target() const { return target_.get(); }
  void setTarget(rt::Object* target);
  const std::string& property() const { return property_; }
  void setProperty(std::string_view property);
  double startValue() const { return startValue_; }
  void setStartValue(double value);
  double endValue() const { return endValue_; }
  void setEndValue(double value);
  int32_t duration() const { return duration_; }  // milliseconds
  void setDuration(int32_t duration);
  double delay() const { return delay_; }
  void setDelay(double delay) { delay_ = delay; }
  const rt::Ref<IEaser>& easer() const { return easer_; }
  void setEaser(const rt::Ref<IEaser>& easer);

  void start() override;
  void render(int time) override;

 private:
  void begin();

  rt::Weak<rt::Object> target_;
  bool hasTarget_;
  std::string property_;
  TweenTarget bound_;
  double startValue_;
  double endValue_;
  double difference_ = 0;
  int32_t duration_;
  double delay_;
  int32_t startTime_ = 0;
  rt::Ref<IEaser> easer_;
};

}  // namespace ui
