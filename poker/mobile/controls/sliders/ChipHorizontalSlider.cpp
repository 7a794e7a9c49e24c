#include "poker/mobile/controls/sliders/ChipHorizontalSlider.h"

namespace poker {

void ChipHorizontalSlider::setValues(const std::vector<double>& values) {
  if (!values.empty()) {
    const double last = static_cast<double>(values.size()) - 1;
    setMinimum(0);
    setMaximum(last);
    setValue(last / 2);
  }
  chipThumb()->setValues(values);
}

rt::Ref<ui::SliderThumb> ChipHorizontalSlider::getThumb() {
  auto thumb = rt::make<ChipHorizontalThumb>();
  thumb->place({.centerY = 0});
  return thumb;
}

}  // namespace poker
