#include "poker/mobile/table/gestures/BlindJumpGameGestureController.h"

#include "poker/core/service/Service.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/TablePrototypeData.h"
#include "poker/mobile/table/GameView.h"
#include "poker/mobile/table/gestures/GameGesturesController.h"

namespace poker {

BlindJumpGameGestureController::BlindJumpGameGestureController(GameController& game, GameView& view)
    : SlideGestureController(game, view, GameGesturesController::JUMP_BLIND_GESTURE_MAP, Axis::Vertical) {
  view.ui()->blindSwitcher()->setVisible(false);
  view.ui()->blindSwitcher()->setMax(MAX_SLIDE_TO_JUMP);
}

JumpStateData* BlindJumpGameGestureController::wayTo(JumpStateCollectionData& jumps, int32_t direction) const {
  return direction > 0 ? jumps.up() : jumps.down();
}

void BlindJumpGameGestureController::start() {
  SlideGestureController::start();
  if (!inProcess()) return;
  const TableData& table = *Service::core().table();
  JumpStateCollectionData& jumps = *table.game()->jumpState();
  BlindSwitcher& switcher = *view().ui()->blindSwitcher();
  switcher.updateValues(jumps.up()->blind(), table.proto()->smallBlind(), jumps.down()->blind());
  switcher.setVisible(true);
}

void BlindJumpGameGestureController::onSlide(double progress) {
  view().ui()->blindSwitcher()->stopSlideAnimation();
  view().ui()->blindSwitcher()->setSlideProgress(progress);
}

void BlindJumpGameGestureController::onReturn() { view().ui()->blindSwitcher()->startSlideAnimation(0); }

void BlindJumpGameGestureController::showAnswer(const JumpStateData& way, int32_t direction) const {
  view().ui()->showSideCallout(way.getLocalizedState(), !way.allow(),
                               direction > 0 ? TextCallout::TOP : TextCallout::BOTTOM);
}

void BlindJumpGameGestureController::hideAnswer() const { view().ui()->hideSideCallout(); }

void BlindJumpGameGestureController::stop(Result result) {
  view().ui()->blindSwitcher()->setVisible(false);
  SlideGestureController::stop(result);
}

}  // namespace poker
