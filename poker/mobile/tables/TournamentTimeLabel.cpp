#include "poker/mobile/tables/TournamentTimeLabel.h"

#include "core/application/Application.h"
#include "core/l10n/Locale.h"
#include "poker/mobile/theme/Str.h"
#include "ui/text/TextRenderer.h"

namespace poker {

void TournamentTimeLabel::assemble() {
  Label::assemble();
  setTextRenderer(rt::make<ui::TextRenderer>());
  setFont(Fonts::FONT_13);
}

void TournamentTimeLabel::setWkRoom(const rt::Ref<WeekRoomData>& room) {
  room_ = room;
  showTime();
}

void TournamentTimeLabel::onAddToStage() {
  Label::onAddToStage();
  showTime();
}

void TournamentTimeLabel::onRemoveFromStage() {
  clock_.stop();
  Label::onRemoveFromStage();
}

std::string TournamentTimeLabel::timeLeft(int64_t seconds) {
  constexpr int64_t HOUR = 3600;
  constexpr int64_t HOURS = 24;
  const int64_t days = seconds / HOUR / HOURS;
  const int64_t hours = seconds / HOUR % HOURS;
  if (days > 0 && hours > 0) return core::getLocale("tableListWK_endTime.daysHours", days, hours);
  if (days > 0) return core::getLocale("tableListWK_endTime", days);
  if (hours > 0) return core::getLocale("tableListWK_endTime.hours", hours);
  return core::getLocale("tableListWK_endTime.min");
}

void TournamentTimeLabel::showTime() {
  constexpr double MINUTE = 60'000;
  if (!room_) return;
  const int64_t left = room_->endTime() ? room_->endTime()->epoch() - core::Application::srvnow().epoch() : 0;
  setText(core::getLocale("tournament.time_remaining") + " " +
          Str::font(timeLeft(left), Fonts::FONT_13b, Fonts::COLOR_YELLOW));
  if (hasStage()) clock_.set(MINUTE, this, &TournamentTimeLabel::showTime);
}

}  // namespace poker
