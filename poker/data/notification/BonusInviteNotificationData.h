#pragma once

#include "poker/data/money/MoneyData.h"
#include "poker/data/notification/NotificationData.h"

namespace poker {

// A friend plays because the player has invited him, who gets chips for that.
class BonusInviteNotificationData : public NotificationData {
  RT_CLASS(BonusInviteNotificationData, NotificationData)
 public:
  rt::Ref<MoneyData> award() const { return rt::make<MoneyData>(MoneyType::CHIPS, value()); }
};

}  // namespace poker
