#include "poker/mobile/controls/counters/TimerCounterView.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void TimerDaysCounter::assemble() {
  Group::assemble();
  const auto background = rt::make<ui::Scale3ImageHorMirror>(I::assets->bkg_dayTimer());
  const auto shade = rt::make<ui::Scale3ImageHorMirror>(I::assets->bkg_dayTimerShade());
  add({
      ui(rt::Ref(background), {.wide = 100, .high = 100}),
      ui<ui::HGroup>({.centerX = 0, .centerY = 0, .gap = 4, .valign = ui::Align::Middle})
          .add({
              ui<ui::Image>().image(I::assets->icon_single_dayTimer()).set(&ui::Image::setLayer, layers_.text),
              ui(label_).font(Fonts::FONT_15b).set(&ui::Label::setLayer, layers_.text),
          }),
      ui(rt::Ref(shade), {.wide = 100, .high = 100}),
  });
  background->setLayer(layers_.back);
  shade->setLayer(layers_.over);
  if (!tint_) return;
  background->setMultiplyColor(*tint_);
  shade->setMultiplyColor(*tint_);
}

void TimerDaysCounter::update(int32_t days, int32_t hours) {
  label_->setText(std::to_string(days) + core::getLocale("time.short.day") + " " + std::to_string(hours) +
                  core::getLocale("time.short.hour"));
}

void TimerCounterView::assemble() {
  Group::assemble();
  timerCounterName_ = ComponentNames::TIMER_COUNTER_BASE;
}

void TimerCounterView::setTimerCounterName(const std::string& name) {
  timerCounterName_ = name;
  if (digits_) digits_->setName(name);
}

void TimerCounterView::update(int32_t hours, int32_t minutes, int32_t seconds, const std::optional<ui::Color>& tint) {
  constexpr int32_t DAY = 24;
  if (hours < hoursOfDigits_) {
    if (days_) removeChild(std::exchange(days_, nullptr));
    if (!digits_) {
      digits_ = rt::make<TimerCounter>(layers_, tint);
      add({ui(digits_, {.centerX = 0}).look(timerCounterName_)});
    }
    digits_->update(hours, minutes, seconds);
  } else {
    if (digits_) removeChild(std::exchange(digits_, nullptr));
    if (!days_) {
      days_ = rt::make<TimerDaysCounter>(layers_, tint);
      add({ui(days_, {.wide = 100, .high = 100})});
    }
    days_->update(hours / DAY, hours % DAY);
  }
}

void TimerCounterView::showTime(double seconds, const std::optional<ui::Color>& tint) {
  constexpr double LONGEST = 1e9;  // decades
  const auto whole = static_cast<int32_t>(std::clamp(seconds, 0.0, LONGEST));
  update(whole / 3600, whole / 60 % 60, whole % 60, tint);
}

}  // namespace poker
