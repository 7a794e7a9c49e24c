#pragma once

#include "poker/mobile/table/gestures/GameGestureController.h"

namespace poker {

// A double tap on the felt checks or calls. While others move, it chooses that ahead.
class CheckGameGestureController : public GameGestureController {
  RT_CLASS(CheckGameGestureController, GameGestureController)
 public:
  CheckGameGestureController(GameController& game, GameView& view);
  void construct() override;

 private:
  void onTouchStart();
  void onDoubleTouch(ui::TouchManagerEvent& touch);
  bool isOnControl(const ui::TouchManagerEvent& touch) const;
  template <class Moves, class Send>
  void move(const Moves& allowed, const Send& send);

  // Of the two touches that a double one consists of.
  bool isAboveTable_ = false;
  bool wasAboveTable_ = false;
};

}  // namespace poker
