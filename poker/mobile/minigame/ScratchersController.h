#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// The scratch-card game.
class ScratchersController : public AbstractController {
  RT_CLASS(ScratchersController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
