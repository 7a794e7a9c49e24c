#include "poker/mobile/controls/counters/TimerCounter.h"

#include <algorithm>

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void TimerCounter::assemble() {
  HGroup::assemble();
  place({.gap = 1, .valign = ui::Align::Middle});
  const rt::Ref<ui::SubTexture> colon = I::assets->field_counterField_div();
  add({
      ui(pairs_[0]),
      ui(dividers_[0]).image(colon),
      ui(pairs_[1]),
      ui(dividers_[1]).image(colon),
      ui(pairs_[2]),
  });
  for (const auto& divider : dividers_) divider->setLayer(layers_.text);
  for (const auto& pair : pairs_) {
    pair->setLayers(layers_);
    pair->setNumberMultiplyColor(tint_);
  }
}

void TimerCounter::update(int32_t hours, int32_t minutes, int32_t seconds) {
  const bool isOver = hours < 0 || minutes < 0 || seconds < 0;
  const std::array<int32_t, 3> parts = {hours, minutes, seconds};
  for (size_t i = 0; i < (secondsPortion_ ? 3 : 2); ++i) {
    const int32_t part = isOver ? 0 : parts[i] % 100;
    pairs_[i]->number1()->setDigit(static_cast<char>('0' + part / 10));
    pairs_[i]->number2()->setDigit(static_cast<char>('0' + part % 10));
  }
}

void TimerCounter::setSecondsPortion(bool shown) {
  if (secondsPortion_ == shown) return;
  secondsPortion_ = shown;
  dividers_.back()->setIncludeAndVisible(shown);
  pairs_.back()->setIncludeAndVisible(shown);
}

void TimerCounter::setDivTexture(const rt::Ref<ui::SubTexture>& texture) {
  for (const auto& divider : dividers_) divider->setTexture(texture);
}

void TimerCounter::setNumberName(std::string_view name) {
  for (const auto& pair : pairs_) pair->setName(name);
}

}  // namespace poker
