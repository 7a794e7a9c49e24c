#include "poker/mobile/minigame/ScratchersStatController.h"

#include <cmath>

#include "core/stat/Stat.h"
#include "poker/core/service/Service.h"
#include "poker/core/table/Game.h"
#include "poker/data/UniverseData.h"
#include "poker/data/client/GameClientCollectionData.h"
#include "poker/data/config/StatType.h"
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
  auto record = rt::make<core::StatEvent>(StatType::getStatType(StatType::SCRATCHERS));
  record->set("ticketType/td8", ticket.type());
  record->set("sourceInterface/td32", interfaceOnOpen_);
  record->set("duration/ui32", seconds);
  record->set("closeCount/ui8", closeCount_);
  record->set("prize/ui32", ticket.prize());
  record->set("auto/ui8", autoShow_ ? 1 : 0);
  if (table) {
    record->set("blind_small/ui32", table->game()->smallBlind());
    record->set("blind_big/ui32", table->game()->bigBlind());
    record->set("occupied_places/ui8", table->game()->clients()->getIngamePlayers().size());
  }
  core::Stat::event(record);
}

}  // namespace poker
