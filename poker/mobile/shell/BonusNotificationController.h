#pragma once

#include "core/utils/Bag.h"
#include "device/notification/NativeNotificationEvent.h"
#include "poker/mobile/AbstractController.h"

namespace poker {

// Redeems the bonus that a push notification brings: one that comes, or the one that has started the program. The
// servers announce what he gets.
class BonusNotificationController : public AbstractController {
  RT_CLASS(BonusNotificationController, AbstractController)
 public:
  using AbstractController::AbstractController;

  void construct() override;
  void destruct() override { bag_.empty(); }

 private:
  void onPush(device::NativeNotificationEvent& event);

  core::Bag bag_;
};

}  // namespace poker
