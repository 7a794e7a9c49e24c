#include "poker/mobile/minigame/ScratchersStatController.h"

#include <cmath>

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/core/table/Game.h"
#include "poker/data/UniverseData.h"
#include "poker/data/minigame/MiniGamesCollectionData.h"
#include "poker/data/table/GameData.h"
#include "poker/events/ScratchersDataEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMainView.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

void ScratchersStatController::initializeLately_() {
  CoreServiceComponent::initializeLately_();
  bag.listen(ui::ZeltoUI::instance->scene()->popups(), ui::PopupNavigatorEvent::POPUP_OPENED, this,
             &ScratchersStatController::onPopupOpened);
  bag.listen(universe()->miniGames()->scratchers(), ScratchersDataEvent::SCRATCHERS_WASTED, this,
             &ScratchersStatController::onWasted);
}

void ScratchersStatController::destroy_() {
  opened_.empty();
  popup_ = nullptr;
  CoreServiceComponent::destroy_();
}

void ScratchersStatController::onPopupOpened(ui::PopupNavigatorEvent& event) {
  if (popup_ || !(popup_ = dynamic_cast<ScratchersPopup*>(event.targetPopup().get()))) return;
  opened_.listen(popup_.get(), ui::Popup::CLOSE_POPUP, this, &ScratchersStatController::onPopupClosed);
  const std::string place = I::mainView->gameOpened() ? "table" : I::mainView->activeScreenID();
  if (std::exchange(interfaceOnOpen_, place) != place) closeCount_ = 0;
  delayStart_ = rt::Loop::get().now();
  autoShow_ = std::exchange(willAutoShow, false);
}

void ScratchersStatController::onPopupClosed() {
  opened_.empty();
  popup_ = nullptr;
  ++closeCount_;
}

void ScratchersStatController::onWasted() {
  const int64_t now = rt::Loop::get().now();
  const double seconds = std::ceil(static_cast<double>(now - std::exchange(delayStart_, now)) / 1000);
  if (!popup_ || !popup_->ticketData() || universe()->miniGames()->scratchers()->firstLoad()) return;
  const TableData* table = interfaceOnOpen_ == "table" ? core().game()->gameTable() : nullptr;
  const ScratchersTicketData& ticket = *popup_->ticketData();
  core()
      .stats()
      ->factory()
      .scratchers({.ticketType = ticket.type(),
                   .sourceInterface = interfaceOnOpen_,
                   .isAutomatic = autoShow_,
                   .duration = seconds,
                   .closeCount = closeCount_,
                   .prize = ticket.prize(),
                   .hand = table ? table->game().get() : nullptr})
      ->send();
}

}  // namespace poker
