#pragma once

#include "poker/data/notification/NotificationData.h"

namespace poker {

// Somebody invites the player into a private chat.
class ChatInviteNotificationData : public NotificationData {
  RT_CLASS(ChatInviteNotificationData, NotificationData)
 public:
  std::string chatID() const { return rt::Value(value()).toText(); }
};

}  // namespace poker
