#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Finds out whether the device is fast enough to move the lobby's light with it.
class LightParallaxController : public AbstractController {
  RT_CLASS(LightParallaxController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
