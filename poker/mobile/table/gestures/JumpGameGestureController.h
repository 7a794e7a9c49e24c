#pragma once

#include "poker/mobile/table/gestures/SlideGestureController.h"

namespace poker {

// Two fingers to the left lead to another table of the same blinds, to the right back to the last one.
class JumpGameGestureController : public SlideGestureController {
  RT_CLASS(JumpGameGestureController, SlideGestureController)
 public:
  JumpGameGestureController(GameController& game, GameView& view);

 private:
  JumpStateData* wayTo(JumpStateCollectionData& jumps, int32_t direction) const override;
  void showAnswer(const JumpStateData& way, int32_t direction) const override;
  void hideAnswer() const override;
};

}  // namespace poker
