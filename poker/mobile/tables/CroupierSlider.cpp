#include "poker/mobile/tables/CroupierSlider.h"

#include "core/l10n/TextUtil.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"
#include "runtime/Number.h"
#include "ui/scene/Scale3ImageVer.h"

namespace poker {

void CroupierProgressBar::assemble() {
  SliderProgressBar::assemble();
  setDirection(Direction::Vertical);
  setBackgroundSkin(rt::make<ui::Scale3ImageVer>(I::assets->scroll_vertical_bkg()));
  setFillSkin(rt::make<ui::Scale3ImageVer>(I::assets->scroll_vertical_bkgGray()));
  payable_ = rt::make<ui::Scale3ImageVer>(I::assets->scroll_vertical_bkgGreen());
  addChild(payable_);
}

void CroupierProgressBar::setPercentLimit(double percent) {
  if (limit_ == percent) return;
  limit_ = percent;
  invalidate();
}

void CroupierProgressBar::validateDown() {
  SliderProgressBar::validateDown();
  const double share = std::min(progress(), limit_ / 100);
  ui::ClipRect seen{xGlobal(), rt::toInt32(yGlobal() + height() * (1 - share)), xGlobal() + width(),
                    yGlobal() + height()};
  if (clipRect()) seen = ui::ClipRect::intersection(seen, *clipRect());
  payable_->placeInternal(0, 0, xGlobal(), yGlobal(), width(), height(), &seen);
}

void CroupierSliderThumb::assemble() {
  SliderThumb::assemble();
  add({ui(callout_, {.centerX = 0, .centerY = 0})});
  callout_->label()->setFont(Fonts::FONT_18b, Fonts::COLOR_GREEN);
}

void CroupierSliderThumb::setValue(double value) {
  static const core::ExponentFormatter FORMAT(core::ExponentFormatter::EXP_6, -1, 4);
  SliderThumb::setValue(value);
  callout_->label()->setText("+" + core::TextUtil::exponentFormat(value, FORMAT) + " " +
                             Str::icon_respect_huge.markup());
}

rt::Ref<ui::SliderProgressBar> CroupierSlider::getProgressBar() {
  auto bar = rt::make<CroupierProgressBar>();
  bar->place({.centerX = 0, .high = 100});
  return bar;
}

}  // namespace poker
