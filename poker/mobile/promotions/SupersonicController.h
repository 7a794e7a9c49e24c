#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Rewarded videos.
class SupersonicController : public AbstractController {
  RT_CLASS(SupersonicController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
