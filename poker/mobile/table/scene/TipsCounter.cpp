#include "poker/mobile/table/scene/TipsCounter.h"

#include <algorithm>
#include <cmath>

#include "core/l10n/ExponentFormatter.h"
#include "core/l10n/TextUtil.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/core/dpi.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

void TipsCounter::describe(rt::Members<TipsCounter>& members) {
  members.property<&TipsCounter::progress, &TipsCounter::setProgress>("progress");
}

void TipsCounter::assemble() {
  Group::assemble();
  place({.width = 47, .height = 20});
  setBackgroundSkin(rt::make<ui::Scale9Image>(I::assets->asset_croupierTips_sliderBkg()));
  add({ui(label_, {.centerX = -1, .centerY = 0}).font(Fonts::FONT_13b_brown)});
  leave();
}

void TipsCounter::preRender(int time) {
  if (const auto running = tween_) running->render(time);
  Group::preRender(time);
}

void TipsCounter::show(double amount, int32_t duration, const ui::Completion& callback, const rt::Point& point) {
  amount_ = amount;
  y_ = point.y * ui::dpi;
  setVerticalCenter(static_cast<int32_t>(y_));
  setProgress(0);
  setIncludeAndVisible(true);
  tween_ = rt::make<ui::ExtendedTween>(this, ui::ExtendedTween::Properties{{"progress", 0, 1}}, duration, 0, nullptr,
                                       callback);
  tween_->start();
}

void TipsCounter::setProgress(double progress) {
  static const core::ExponentFormatter FORMAT = core::ExponentFormatter::formatByLength(5, 1);
  progress_ = progress;
  setAlpha(std::min(1.0, progress * 5));
  label_->setText(core::TextUtil::exponentFormat(std::round(amount_ * progress), FORMAT));
}

void TipsCounter::hide() {
  constexpr int32_t RISE = 7;
  if (!visible()) return;
  tween_ = rt::make<ui::ExtendedTween>(
      this, ui::ExtendedTween::Properties{{"alpha", 1, 0}, {"verticalCenter", y_, y_ - RISE * ui::dpi}}, HIDE, 0,
      nullptr, ui::Completion(this, &TipsCounter::leave));
  tween_->start();
}

void TipsCounter::dispose() {
  tween_ = nullptr;
  leave();
}

}  // namespace poker
