#include "poker/mobile/minigame/ScratchersAutoShowController.h"

#include "core/external/External.h"
#include "core/utils/Console.h"
#include "device/application/AirApplication.h"
#include "device/application/AirApplicationState.h"
#include "poker/core/service/Service.h"
#include "poker/data/UniverseData.h"
#include "poker/data/minigame/MiniGamesCollectionData.h"
#include "poker/events/ScratchersDataEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMainView.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/minigame/ScratchersPopup.h"
#include "poker/mobile/minigame/ScratchersStatController.h"
#include "ui/controls/LockScreen.h"
#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

using core::External;
using device::AirApplication;

void ScratchersAutoShowController::construct() {
  data_ = Service::core().universe()->miniGames()->scratchers();
  if (!data_->enabled()) return destruct();
  using Self = ScratchersAutoShowController;
  ui::PopupNavigator* popups = ui::ZeltoUI::instance->scene()->popups();
  run_.listen(popups, ui::PopupNavigatorEvent::POPUP_OPENED, this, &Self::onPopupOpened);
  run_.listen(popups, ui::PopupNavigatorEvent::POPUP_CLOSED, this, &Self::onPopupClosed);
  run_.listen(data_.get(), ScratchersDataEvent::SCRATCHERS_AMOUNT_CHANGE, this, &Self::updateAutoshow);
  run_.listen<AirApplication>(External::APP_FOREGROUND, this, &Self::updateAutoshow);
  run_.listen<AirApplication>(External::APP_BACKGROUND, this, &Self::stopAutoshow);
  updateAutoshow();
}

void ScratchersAutoShowController::destruct() {
  run_.empty();
  stopAutoshow();
  lastShowTime_ = 0;
}

void ScratchersAutoShowController::updateAutoshow() {
  if (device::AirApplicationState::inBackground()) {
    core::log("ScratchersAutoShow - updateAutoshow. APP in Background");
  } else if (shows_ >= MAX_SHOWS) {
    core::log("ScratchersAutoShow max shows. Destruct.");
    destruct();
  } else if (data_->tickets() > 0 &&
             !ui::ZeltoUI::instance->scene()->popups()->hasPopupByClass(ScratchersPopup::classOf())) {
    startAutoshow();
  } else {
    stopAutoshow();
  }
}

void ScratchersAutoShowController::startAutoshow() {
  armed_.empty();
  const int seconds = 15 + 10 * shows_;
  armed_.after(seconds * 1000, [self = rt::Ref<ScratchersAutoShowController>(this)] { self->tryShow(); });
  armed_.listen(ui::ZeltoUI::instance->touchManager(), ui::TouchManagerEvent::TOUCH_START, this,
                &ScratchersAutoShowController::onPress);
  core::log("ScratchersAutoShow will show in " + std::to_string(seconds) + " seconds");
}

void ScratchersAutoShowController::stopAutoshow() {
  core::log("ScratchersAutoShow stop");
  armed_.empty();
}

void ScratchersAutoShowController::onPress() {
  core::log("ScratchersAutoShow interact");
  updateAutoshow();
}

void ScratchersAutoShowController::tryShow() {
  if (device::AirApplicationState::inBackground()) {
    return core::log("ScratchersAutoShow - tryShow. APP in Background");
  }
  constexpr int64_t MINUTE = 60'000;
  const ui::Scene& scene = *ui::ZeltoUI::instance->scene();
  const bool isTooSoon = lastShowTime_ > 0 && rt::Loop::get().now() - lastShowTime_ < MIN_INTERVAL * MINUTE;
  const bool isFree = !scene.popups()->hasPopups() && !I::mainView->gameOpened() && !scene.lockScreen()->hasLocks() &&
                      !scene.lockScreen()->hasReconnect();
  if (!isTooSoon && isFree) {
    core::log("ScratchersAutoShow show");
    if (auto* statistics = Service::core().getComponent<ScratchersStatController>()) statistics->willAutoShow = true;
    I::view->show(ShowScratchers{});
    return;
  }
  if (isTooSoon) core::log("ScratchersAutoShow less than " + std::to_string(MIN_INTERVAL) + " mins");
  core::log("ScratchersAutoShow cant show");
  updateAutoshow();
}

void ScratchersAutoShowController::onPopupOpened(ui::PopupNavigatorEvent& event) {
  if (!dynamic_cast<ScratchersPopup*>(event.targetPopup().get())) return;
  ++shows_;
  stopAutoshow();
}

void ScratchersAutoShowController::onPopupClosed(ui::PopupNavigatorEvent& event) {
  if (!dynamic_cast<ScratchersPopup*>(event.targetPopup().get())) return;
  lastShowTime_ = rt::Loop::get().now();
  updateAutoshow();
}

}  // namespace poker
