#include "poker/mobile/lobby/LobbyPlayController.h"

#include "poker/core/service/Service.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/events/GameLaunchEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/LobbyEvent.h"
#include "poker/mobile/MobileFunnel.h"
#include "poker/mobile/lobby/MainView.h"
#include "ui/controls/LockScreen.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

void LobbyPlayController::construct() {
  if (Service::core().proxy()->recoveryInProgress()) return;  // he is on his way back to a table
  store_ = rt::make<core::SharedInstance>("lobbyPlay", "/");
  if (store_->data().has(DONE)) return;
  ui::PopupNavigator* popups = ui::ZeltoUI::instance->scene()->popups();
  bag_.listen(popups, ui::PopupNavigatorEvent::POPUP_OPENED, this, &LobbyPlayController::showLight);
  bag_.listen(popups, ui::PopupNavigatorEvent::POPUP_CLOSED, this, &LobbyPlayController::showLight);
  bag_.listen(&Service::core(), GameLaunchEvent::SUCCESSFULLY_OPENED, this, &LobbyPlayController::destruct);
  showLight();
}

void LobbyPlayController::destruct() {
  bag_.empty();
  touches_.empty();
  if (!light()) return;
  light()->hideLight();
  light()->destroy();
}

LobbyPlayButtonLight* LobbyPlayController::light() {
  const auto* view = dynamic_cast<MainView*>(I::view);
  return view ? view->lobbyPlayButtonLight() : nullptr;
}

void LobbyPlayController::showLight() {
  const ui::Scene& scene = *ui::ZeltoUI::instance->scene();
  touches_.empty();
  if (!light()) return;
  if (scene.popups()->hasPopups() || scene.lockScreen()->hasReconnect()) return light()->hideLight();
  light()->showLight();
  touches_.listen(ui::ZeltoUI::instance->touchManager(), ui::TouchManagerEvent::TOUCH_START, this,
                  &LobbyPlayController::onTouch);
}

void LobbyPlayController::onTouch(ui::TouchManagerEvent& event) {
  if (!light()->visible() || ui::ZeltoUI::instance->scene()->lockScreen()->hasReconnect()) return;
  const bool wantsToPlay = light()->playButton()->getNodeUnderMouse(event.mouseX, event.mouseY);
  store_->data().set(DONE, 1);
  store_->flush();
  destruct();
  if (!wantsToPlay) return;
  MobileFunnel::firstClick("play");
  ui::ZeltoUI::instance->scene()->dispatch<LobbyEvent>(LobbyEvent::PLAY_NOW, true);
}

}  // namespace poker
