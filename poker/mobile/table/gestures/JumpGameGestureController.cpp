#include "poker/mobile/table/gestures/JumpGameGestureController.h"

#include "core/l10n/Locale.h"
#include "poker/core/service/Service.h"
#include "poker/data/room/RoomData.h"
#include "poker/mobile/table/GameView.h"
#include "poker/mobile/table/gestures/GameGesturesController.h"

namespace poker {

JumpGameGestureController::JumpGameGestureController(GameController& game, GameView& view)
    : SlideGestureController(game, view, GameGesturesController::JUMP_GESTURE_MAP, Axis::Horizontal) {}

JumpStateData* JumpGameGestureController::wayTo(JumpStateCollectionData& jumps, int32_t direction) const {
  return direction > 0 ? jumps.undo() : jumps.current();
}

void JumpGameGestureController::showAnswer(const JumpStateData& way, int32_t direction) const {
  GameUI& panels = *view().ui();
  const bool goesBack = direction > 0;
  if (goesBack) {
    panels.updateUndoCallout(!way.allow());
  } else {
    const bool isWeekly = Service::core().room() && Service::core().room()->type() == RoomPrototypeType::WEEK;
    panels.updateJumpCallout(!way.allow(), nullptr, isWeekly ? core::textKey("game.gestures.jumpDisabled") : nullptr);
  }
  panels.undoCallout()->setVisible(goesBack);
  panels.jumpCallout()->setVisible(!goesBack);
}

void JumpGameGestureController::hideAnswer() const {
  view().ui()->undoCallout()->setVisible(false);
  view().ui()->jumpCallout()->setVisible(false);
}

}  // namespace poker
