#pragma once

#include <vector>

#include "core/utils/Bag.h"
#include "poker/data/notification/NotificationData.h"
#include "poker/mobile/AbstractController.h"

namespace core {
class DataEvent;
}

namespace poker {

// Shows friends' invitations to their tables, the servers' messages, how the player did in the weekly tournament, and
// the rewards that they pay when he has seen them. One that comes while another popup is open follows when that has
// closed.
class AnnouncedPopups : public AbstractController {
  RT_CLASS(AnnouncedPopups, AbstractController)
 public:
  using AbstractController::AbstractController;
  void construct() override;
  void destruct() override { bag_.empty(); }

 private:
  void onAdded(core::DataEvent& event);
  void take(const rt::Ref<NotificationData>& news);
  void showNext();

  core::Bag bag_;
  std::vector<rt::Ref<NotificationData>> waiting_;
};

}  // namespace poker
