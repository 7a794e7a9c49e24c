#pragma once

#include "poker/data/notification/NotificationData.h"

namespace poker {

// The player may take part in certain events.
class EventAccessNotificationData : public NotificationData {
  RT_CLASS(EventAccessNotificationData, NotificationData)
 public:
  bool checkIdent(std::string_view ident) const { return data().map()->has(ident); }
};

}  // namespace poker
