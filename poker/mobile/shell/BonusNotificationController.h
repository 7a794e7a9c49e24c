#pragma once

#include "poker/mobile/AbstractController.h"

namespace poker {

// Redeems the bonus that a push notification brings.
class BonusNotificationController : public AbstractController {
  RT_CLASS(BonusNotificationController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
