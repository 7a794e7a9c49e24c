#pragma once

#include "poker/data/notification/NotificationData.h"

namespace poker {

// The player is a VIP now, or no longer.
class VipNotificationData : public NotificationData {
  RT_CLASS(VipNotificationData, NotificationData)
 public:
  bool prolongation() const { return In(data()).get("prolongation", false); }  // he was one already

 protected:
  void after_deserialize() override { dispatch(rt::Event::CHANGE); }
};

}  // namespace poker
