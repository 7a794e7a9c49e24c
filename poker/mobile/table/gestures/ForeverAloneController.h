#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

class GameController;
class GameView;

// Leads whoever sits alone to company.
class ForeverAloneController : public AbstractController {
  RT_CLASS(ForeverAloneController, AbstractController)
 public:
  ForeverAloneController(GameController& /*game*/, GameView& /*view*/) {}
  void waitWasTouched() {}  // somebody else has written in the line of the screen
};

}  // namespace poker
