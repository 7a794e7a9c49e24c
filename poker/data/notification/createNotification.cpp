#include "poker/data/UniverseFactory.h"
#include "poker/data/notification/NotificationKind.h"

namespace poker {

rt::Ref<NotificationData> UniverseFactory::createNotification(const In& data) {
  using Type = NotificationDataType;
  constexpr int32_t MILESTONE_HAND_REWARD = 68;
  int32_t type = data.get("type", 0);
  // Milestone hands are paid like any other money, but have a notification of their own.
  const bool isMilestone = type == Type::NOTIFICATION_BALANCE_MODIFY && data.get("value", 0) == MILESTONE_HAND_REWARD;
  if (isMilestone) type = Type::LOCAL_MILESTONE_HAND;
  rt::Ref<NotificationData> notification = NotificationKind::of(type).create();
  notification->readExternal(isMilestone ? data.with("type", type) : data);
  return notification;
}

}  // namespace poker
