#include "poker/mobile/controls/sliders/ChipHorizontalThumb.h"

#include <algorithm>
#include <cmath>

#include "core/l10n/TextUtil.h"
#include "poker/mobile/theme/Str.h"

namespace poker {

void ChipThumbBase::setValues(std::vector<double> values) {
  values_ = std::move(values);
  updateLabelText();
}

void ChipThumbBase::setValue(double value) {
  SliderThumb::setValue(value);
  updateLabelText();
}

void ChipThumbBase::setFont(const Font& font) {
  if (font_.name() == font.name()) return;
  font_ = font;
  if (!values_.empty()) updateCalloutText();
}

void ChipThumbBase::updateLabelText() {
  if (values_.empty()) return;
  const double last = static_cast<double>(values_.size()) - 1;
  snappedValue_ = values_[static_cast<size_t>(std::clamp(std::floor(value()), 0.0, last))];
  updateCalloutText();
}

std::string ChipThumbBase::amountText(double amount) {
  return core::TextUtil::numberFormat(amount, 4, 2, {.countPoint = false});
}

void ChipThumbBase::updateCalloutText() {
  setCalloutText(
      Str::font(amountText(snappedValue_) + " " + Str::icon_chips_huge.markup(), font_, Fonts::COLOR_YELLOW));
}

// ---- ChipHorizontalThumb

void ChipHorizontalThumb::assemble() {
  ChipThumbBase::assemble();
  add({ui(callout_, {.centerX = 0, .centerY = 0})});
}

}  // namespace poker
