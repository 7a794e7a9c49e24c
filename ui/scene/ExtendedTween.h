#pragma once

#include "ui/scene/Tween.h"

namespace ui {

// Moves several properties of one object at once.
//
//   rt::make<ExtendedTween>(this, ExtendedTween::Properties{{"alpha", 0, 1}, {.name = "scaleX", .end = 2}}, 300);
class ExtendedTween : public BaseTween {
 public:
  static constexpr int32_t default_duration = 1000;

  struct Property {
    std::string name;
    double start = NAN;  // without one, what the property is when the tween begins
    double end = NAN;
    double delta = 0;  // the tween's own, as `bound` is
    TweenTarget bound = {};
  };
  using Properties = std::vector<Property>;

  explicit ExtendedTween(rt::Object* target = nullptr, Properties properties = {}, int32_t duration = default_duration,
                         double delay = 0, const rt::Ref<IEaser>& easer = nullptr, const Completion& completion = {});

  rt::Object* target() const { return target_.get(); }
  void setTarget(rt::Object* target);
  const Properties& properties() const { return properties_; }
  void setProperties(Properties properties);  // a running tween goes on with them
  int32_t duration() const { return duration_; }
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
  Properties properties_;
  int32_t duration_;
  double delay_;
  int32_t startTime_ = 0;
  rt::Ref<IEaser> easer_;
};

}  // namespace ui
