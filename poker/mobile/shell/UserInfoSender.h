#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"

namespace poker {

class NotificationData;

// Tells the game service of the player's login - Google's or Amazon's - of his achievements, and how he stands on its
// leaderboards, whenever these may have changed. The service knows what it has heard already.
class UserInfoSender : public AbstractController {
  RT_CLASS(UserInfoSender, AbstractController)
 public:
  using AbstractController::AbstractController;

  void construct() override;
  void destruct() override { bag_.empty(); }

  void send();

 private:
  void onNotification(const NotificationData& notification);

  core::Bag bag_;
};

}  // namespace poker
