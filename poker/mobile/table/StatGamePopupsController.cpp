#include "poker/mobile/table/StatGamePopupsController.h"

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/core/table/records/MoveFinishData.h"
#include "poker/core/table/records/MoveStartData.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/events/GameTableEvent.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

using ui::PopupNavigatorEvent;

namespace {

ui::PopupNavigator& popups() { return *ui::ZeltoUI::instance->scene()->popups(); }

std::string nameOf(const ui::Popup* popup) {
  return popup ? std::string(popup->classInfo().qualifiedName()) : "unknown";
}

template <class Record>
bool isMine(const GameMoveEvent& event) {
  const auto* move = event.data.as<Record>();
  return move && move->clientID() == Service::core().proxy()->cid();
}

}  // namespace

void StatGamePopupsController::construct() {
  table_.listen(game_.get(), GameMoveEvent::MOVE_STARTED, this, &StatGamePopupsController::onMoveStarted);
  table_.listen(game_.get(), GameMoveEvent::MOVE_FINISHED, this, &StatGamePopupsController::onMoveFinished);
}

void StatGamePopupsController::destruct() {
  table_.empty();
  move_.empty();
}

void StatGamePopupsController::onMoveStarted(GameMoveEvent& event) {
  if (!isMine<MoveStartData>(event)) return;
  send("moveStarted");
  move_.empty();
  move_.listen(&popups(), PopupNavigatorEvent::POPUP_OPENED, this, &StatGamePopupsController::onOpened);
  move_.listen(&popups(), PopupNavigatorEvent::POPUP_CLOSED, this, &StatGamePopupsController::onClosed);
}

void StatGamePopupsController::onMoveFinished(GameMoveEvent& event) {
  if (!isMine<MoveFinishData>(event)) return;
  send("moveFinished");
  if (event.data.as<MoveFinishData>()->reason() == MoveFinishReason::TIMEOUT) send("moveFinishTimeout");
  move_.empty();
}

void StatGamePopupsController::onOpened(PopupNavigatorEvent& event) {
  send("popupOpen", nameOf(event.targetPopup().get()));
}
void StatGamePopupsController::onClosed(PopupNavigatorEvent& event) {
  send("popupClose", nameOf(event.targetPopup().get()));
}

void StatGamePopupsController::send(const char* action, std::string popup) {
  if (popup.empty()) popup = nameOf(popups().getHighestPopup());
  Service::core().stats()->factory().gameMovePopupOverlap(action, popup, popups().getPopupsCount())->send();
}

}  // namespace poker
