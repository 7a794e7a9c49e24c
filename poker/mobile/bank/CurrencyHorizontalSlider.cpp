#include "poker/mobile/bank/CurrencyHorizontalSlider.h"

#include "poker/data/money/MoneyType.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void CurrencyProgressBar::assemble() {
  SliderProgressBar::assemble();
  setBackgroundSkin(rt::make<ui::Scale3ImageHor>(I::assets->scroll_horizontal_bkg()));
}

void CurrencyProgressBar::setCurrency(int32_t currency) {
  if (std::exchange(currency_, currency) == currency) return;
  setFillSkin(rt::make<ui::Scale3ImageHor>(currency == MoneyType::RESPECTS
                                               ? I::assets->scroll_horizontal_bkgGreenFilled()
                                               : I::assets->scroll_horizontal_bkgFilled()));
}

rt::Ref<ui::SliderProgressBar> CurrencyHorizontalSlider::getProgressBar() {
  auto bar = rt::make<CurrencyProgressBar>();
  bar->place({.centerY = 0, .wide = 100});
  return bar;
}

rt::Ref<ui::SliderThumb> CurrencyHorizontalSlider::getThumb() {
  auto thumb = rt::make<CurrencySliderThumb>();
  thumb->place({.centerY = 0});
  return thumb;
}

}  // namespace poker
