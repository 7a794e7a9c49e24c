#include "poker/mobile/tables/PlayLockedPopup.h"

#include "core/l10n/Locale.h"
#include "poker/core/service/Service.h"
#include "poker/data/room/WeekRoomData.h"
#include "poker/events/WeekRoomDataEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/helpers/lineStart.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/text/Label.h"

namespace poker {

void PlayLockedPopup::assemble() {
  BandPopup::assemble();
  setBand(424, 143);
  add({
      prizeStage().add({
          ui<ui::Image>({.left = 23, .top = 6}).image(I::assets->asset_cupWin()),
          ui<ui::Label>({.left = 177, .centerY = 0, .width = 210})
              .font(Fonts::FONT_13, Fonts::COLOR_WHITE, lineStart())
              .multiline()
              .text("ui.PlayLockedPopup.text"),
      }),
      mainButton(button_)
          .look(ComponentNames::BUTTON_BLUE_WIDE)
          .statName("leave_weekly")
          .click(this, &PlayLockedPopup::onCloseButtonClick),
  });
}

void PlayLockedPopup::init(const ShowPlayLocked& record) {
  closed_ = record.closed;
  setTitle(core::getLocale("game.wk_room_title"));
  if (auto* week = dynamic_cast<WeekRoomData*>(Service::core().room())) {
    room_.listen(week, WeekRoomDataEvent::RESTART, this, &PlayLockedPopup::close);
  }
  count();
}

void PlayLockedPopup::count() {
  constexpr double SECOND = 1000;
  if (--seconds_ <= 0) return close();
  button_->setLabel(core::getLocale("game.weekly.playLocked.button", seconds_));
  clock_.set(SECOND, this, &PlayLockedPopup::count);
}

void PlayLockedPopup::close() {
  clock_.stop();
  room_.empty();
  const auto closed = std::exchange(closed_, nullptr);
  BandPopup::close();
  if (closed) closed();
}

}  // namespace poker
