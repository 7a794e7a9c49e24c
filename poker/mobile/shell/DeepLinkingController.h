#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Leads to where a link or a push points.
class DeepLinkingController : public AbstractController {
  RT_CLASS(DeepLinkingController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
