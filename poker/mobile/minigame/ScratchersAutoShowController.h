#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Offers scratch cards by itself.
class ScratchersAutoShowController : public AbstractController {
  RT_CLASS(ScratchersAutoShowController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
