#pragma once

#include "poker/data/notification/NotificationData.h"

namespace poker {

// The sender wants the player at his table.
class TableInvitationNotificationData : public NotificationData {
  RT_CLASS(TableInvitationNotificationData, NotificationData)
};

}  // namespace poker
