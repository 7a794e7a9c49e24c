#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Asks for a rating in the store.
class RateMeController : public AbstractController {
  RT_CLASS(RateMeController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
