#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Invites a guest to the messenger, in its edition.
class LumzoEngageController : public AbstractController {
  RT_CLASS(LumzoEngageController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
