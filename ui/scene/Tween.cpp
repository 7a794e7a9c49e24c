#include "ui/scene/Tween.h"

#include <stdexcept>

namespace ui {

Tween::Tween(rt::Object* target, std::string_view property, double startValue, double endValue, int32_t duration,
             double delay, const rt::Ref<IEaser>& easer, const Completion& completion)
    : ExtendedTween(target, {{.name = std::string(property), .start = startValue, .end = endValue}}, duration, delay,
                    easer, completion) {}

void Tween::begin() {
  if (!hasTarget()) throw std::logic_error("Tween.play: !target");
  if (property().empty()) throw std::logic_error("Tween.play: !property");
  if (std::isnan(endValue())) throw std::logic_error("Tween.play: endValue == NaN");
  ExtendedTween::begin();
}

}  // namespace ui
