#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

class GameController;
class GameView;

// The gestures at one table.
class GameGesturesController : public AbstractController {
  RT_CLASS(GameGesturesController, AbstractController)
 public:
  GameGesturesController(GameController& /*game*/, GameView& /*view*/) {}
};

}  // namespace poker
