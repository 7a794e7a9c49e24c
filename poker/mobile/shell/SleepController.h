#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Decides when the device may sleep.
class SleepController : public AbstractController {
  RT_CLASS(SleepController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
