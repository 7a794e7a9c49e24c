#include "poker/mobile/tables/TournamentPopup.h"

#include "core/l10n/Locale.h"
#include "poker/core/rooms/Rooms.h"
#include "poker/core/service/Service.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/controls/popups/PopupHelper.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void TournamentPopup::assemble() {
  MobilePopup::assemble();
  constexpr int32_t EDGE = 3;
  showDarkModal = true;
  setStatName("tournamentPopup");
  setSizeDp(466, 310);
  setPaddingBottomDp(0);
  header_->setHeightDp(PopupHelper::header_height);
  setTitle(core::getLocale("tournament.title.sng"));
  add({
      ui<ui::Image>({.left = 18, .top = -50}).image(I::assets->icon_lobby_tournaments()),
      ui<HorizontalDiv>({.left = -EDGE, .top = 1, .right = -EDGE}),
      ui(sngPanel_, {.wide = 100, .high = 100}),
  });
}

void TournamentPopup::onAddToStage() {
  constexpr double DELAY = 100;
  MobilePopup::onAddToStage();
  updates_.set(DELAY, this, &TournamentPopup::receiveUpdates);
}

void TournamentPopup::receiveUpdates() { Service::core().rooms()->setReceiveTableUpdates(true); }

void TournamentPopup::onRemoveFromStage() {
  updates_.stop();
  Service::core().rooms()->setReceiveTableUpdates(false);
  MobilePopup::onRemoveFromStage();
}

void TournamentPopup::close() {
  sngPanel_->stop();
  MobilePopup::close();
}

}  // namespace poker
