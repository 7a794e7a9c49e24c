#include "poker/mobile/profile/MultipleGiftSlider.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/Scale3ImageVer.h"

namespace poker {

rt::Ref<ui::SliderProgressBar> MultipleGiftSlider::getProgressBar() {
  rt::Ref<ui::SliderProgressBar> bar = ui<ui::SliderProgressBar>({.centerX = 0, .high = 100});
  bar->setDirection(ui::SliderProgressBar::Direction::Vertical);
  bar->setBackgroundSkin(rt::make<ui::Scale3ImageVer>(I::assets->scroll_vertical_bkg()));
  bar->setFillSkin(rt::make<ui::Scale3ImageVer>(I::assets->scroll_vertical_bkgFilled()));
  return bar;
}

rt::Ref<ui::SliderThumb> MultipleGiftSlider::getThumb() { return rt::make<MultipleGiftSliderThumb>(); }

void MultipleGiftSliderThumb::assemble() {
  SliderThumb::assemble();
  place({.centerX = 0});
  add({ui(callout_, {.centerX = 0, .centerY = 0})});
  callout_->label()->setFont(Fonts::FONT_18b);
}

void MultipleGiftSliderThumb::setValue(double value) {
  SliderThumb::setValue(value);
  callout_->label()->setText(std::to_string(static_cast<int32_t>(value)));
}

}  // namespace poker
