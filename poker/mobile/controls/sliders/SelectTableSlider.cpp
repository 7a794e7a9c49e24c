#include "poker/mobile/controls/sliders/SelectTableSlider.h"

#include <cmath>

#include "poker/mobile/I.h"
#include "poker/mobile/controls/sliders/SelectTableThumb.h"

namespace poker {

rt::Ref<ui::SliderThumb> SelectTableSlider::getThumb() {
  auto thumb = rt::make<SelectTableThumb>();
  thumb->place({.centerY = 0});
  thumb->setStatName({});
  return thumb;
}

void SelectTableSlider::setTextFormat(SelectTableThumb::TextFormat format) {
  static_cast<SelectTableThumb*>(thumb())->setTextFormat(std::move(format));
}

void SelectTableSlider::setCurrentSmallBlind(double blind) {
  const std::vector<double>& blinds = values();
  size_t nearest = 0;
  for (size_t i = 1; i < blinds.size(); ++i) {
    if (std::abs(blinds[i] - blind) <= std::abs(blinds[nearest] - blind)) nearest = i;
  }
  setValue(static_cast<double>(nearest));
}

void SelectTableSlider::touchEnd(bool inside) {
  if (inside && isEnable()) I::addActivity(BLIND_ACTIVITY);
  ChipHorizontalSlider::touchEnd(inside);
}

void SelectTableSlider::onThumbChange() {
  const double before = value();
  ChipHorizontalSlider::onThumbChange();
  if (value() != before) I::addActivity(BLIND_ACTIVITY);
}

}  // namespace poker
