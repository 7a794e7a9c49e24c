#pragma once

#include <array>

#include "poker/mobile/controls/counters/TimerNumber.h"

namespace poker {

// A time left in hours, minutes and seconds, two digits each. It shows what its owner tells and never reads a clock.
class TimerCounter : public ui::HGroup {
  RT_CLASS(TimerCounter, HGroup)
 public:
  explicit TimerCounter(const DigitLayers& layers = {}, const std::optional<ui::Color>& tint = {})
      : layers_(layers), tint_(tint) {}

  // Of a hundred hours and more the last two digits are seen. A time that has run out shows zeros.
  void update(int32_t hours, int32_t minutes, int32_t seconds);

  bool secondsPortion() const { return secondsPortion_; }
  void setSecondsPortion(bool shown);
  void setDivTexture(const rt::Ref<ui::SubTexture>& texture);  // between the pairs
  void setNumberName(std::string_view name);                   // the look of the pairs

 private:
  void assemble() override;

  const DigitLayers layers_;
  const std::optional<ui::Color> tint_;
  std::array<rt::Ref<TimerNumberGroup>, 3> pairs_;
  std::array<rt::Ref<ui::Image>, 2> dividers_;
  bool secondsPortion_ = true;
};

}  // namespace poker
