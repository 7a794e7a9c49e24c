#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Counts frames for the funnel.
class MobileFunnelFPSController : public AbstractController {
  RT_CLASS(MobileFunnelFPSController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
