#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Shows a new player where to play.
class LobbyPlayController : public AbstractController {
  RT_CLASS(LobbyPlayController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
