#include "poker/data/UniverseFactory.h"
#include "poker/data/notification/EvalNotificationData.h"

namespace poker {

// Milestone hands are paid like any other money, but have a notification of their own.
constexpr int32_t MILESTONE_HAND_REWARD = 68;

rt::Ref<NotificationData> UniverseFactory::createNotification(const In& data) {
  int32_t type = data.get("type", 0);
  bool isMilestone =
      type == NotificationDataType::NOTIFICATION_BALANCE_MODIFY && data.get("value", 0) == MILESTONE_HAND_REWARD;
  auto notification = type == NotificationDataType::NOTIFICATION_CODE_EVAL
                          ? rt::Ref<NotificationData>(rt::make<EvalNotificationData>())
                          : rt::make<NotificationData>();
  notification->readExternal(isMilestone ? data.with("type", int32_t{NotificationDataType::LOCAL_MILESTONE_HAND}) : data);
  return notification;
}

}  // namespace poker
