#include "poker/mobile/table/gestures/GameGestureController.h"

#include "poker/mobile/table/GameView.h"
#include "poker/mobile/table/Hits.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

using E = GameGestureControllerEvent;

void GameGestureController::destruct() {
  stop();
  waiting_.empty();
}

void GameGestureController::start() {
  inProcess_ = true;
  dispatch<E>(E::ACTIVATED);
}

void GameGestureController::stop(Result result) {
  running_.empty();
  inProcess_ = false;
  dispatch<E>(result == Result::Done ? E::RESULT_DEACTIVATED : E::DEACTIVATED);
}

void GameGestureController::release_() { dispatch<E>(E::RELEASED); }

ui::TouchManager& GameGestureController::touches() { return *ui::ZeltoUI::instance->touchManager(); }

bool GameGestureController::isCovered() const {
  return ui::ZeltoUI::instance->scene()->popups()->hasPopups() ||
         view_.ui()->chatPanel()->state() == ChatPanelContainer::STATE_EXTENDED;
}

bool GameGestureController::isForOthers(const ui::Touch& finger) const {
  const auto* touched = dynamic_cast<const ui::Node*>(finger.node.get());
  while (touched && touched != view_.ui()->gestureMaps()) touched = touched->parent();
  return !touched && isAboveTable(finger);
}

}  // namespace poker
