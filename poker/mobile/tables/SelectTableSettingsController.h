#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Remembers which tables the player has chosen.
class SelectTableSettingsController : public AbstractController {
  RT_CLASS(SelectTableSettingsController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
