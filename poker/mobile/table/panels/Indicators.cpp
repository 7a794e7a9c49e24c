#include "poker/mobile/table/panels/Indicators.h"

#include <cmath>

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/popups/PopupHelper.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scale9Image.h"
#include "ui/scene/Scene.h"

namespace poker {

// ---- Explanation

void IndicatorNotify::assemble() {
  Popup::assemble();
  soundOpen = soundClose = "";
  place({.width = small_ ? 82 : 156, .height = small_ ? 52 : 69});
  setPaddingLeftDp(PopupHelper::popupShadowLeft);
  setPaddingRightDp(PopupHelper::popupShadowRight);
  setPaddingTopDp(PopupHelper::popupShadowTop);
  setPaddingBottomDp(PopupHelper::popupShadowBottom);
  setBackgroundSkin(rt::make<ui::Scale9ImageTiled>(I::assets->bkg_simplePopup()));
  add({ui(label_, {.centerX = 0, .centerY = 0})
           .font(Fonts::FONT_13, Fonts::COLOR_WHITE, ui::TextAlign::Center)
           .multiline()});
}

// ---- Common to both

void Indicator::assemble() {
  Group::assemble();
  setTouchable(true);
  add({ui(icon_)});
  showIcon(nullptr);
}

void Indicator::showIcon(const rt::Ref<ui::SubTexture>& icon) {
  icon_->setTexture(icon);
  setVisible(icon != nullptr);
}

void Indicator::touchBegan() {
  Group::touchBegan();
  if (!notify_.lock()) explain();
}

// ---- Battery

void BatteryIndicator::setBatteryLevel(double level) {
  constexpr double LOW = 0.05;
  constexpr double MEDIUM = 0.15;
  constexpr double EMPTY = 0.02;
  percent_ = static_cast<int32_t>(std::lround(level * 100));
  showIcon(level < 0 || level > MEDIUM ? nullptr
           : level <= LOW              ? I::assets->icon_batteryLow()
                                       : I::assets->icon_batteryMed());
  const bool isBlinking = level >= 0 && level < EMPTY;
  if (std::exchange(isBlinking_, isBlinking) == isBlinking) return;
  icon_->setVisible(true);
  isBlinking ? blink_.set(BLINK_PERIOD, this, &BatteryIndicator::blink) : blink_.stop();
}

void BatteryIndicator::blink() {
  icon_->setVisible(!icon_->visible());
  blink_.set(BLINK_PERIOD, this, &BatteryIndicator::blink);
}

void BatteryIndicator::onRemoveFromStage() {
  Indicator::onRemoveFromStage();
  blink_.stop();
  isBlinking_ = false;
  icon_->setVisible(true);
}

void BatteryIndicator::explain() {
  auto notify = rt::make<IndicatorNotify>(true);
  notify->setText(std::to_string(percent_) + "%");
  notify_ = notify;
  ui::ZeltoUI::instance->scene()->popups()->showTopPopupLeft(notify, *this, {.dx = -7, .dy = -8, .boundPadding = 0});
}

// ---- Connection

void NetIndicator::setNetLevel(int32_t level) {
  showIcon(level == 0                 ? I::assets->icon_noSygnal()
           : level == 1               ? I::assets->icon_sygnalLow()
           : level == 2 || level == 3 ? I::assets->icon_sygnalMed()
                                      : nullptr);
}

void NetIndicator::explain() {
  auto notify = rt::make<IndicatorNotify>();
  notify->setText(core::getLocale("low_signal"));
  notify_ = notify;
  ui::ZeltoUI::instance->scene()->popups()->showTopPopupRight(notify, *this, {.dx = -7, .dy = -8, .boundPadding = 0});
}

}  // namespace poker
