#include "core/utils/Console.h"
#include "poker/data/UniverseFactory.h"
#include "poker/data/notification/EvalNotificationData.h"
#include "poker/data/notification/ShootNotificationData.h"

namespace poker {

// Milestone hands are paid like any other money, but have a notification of their own.
constexpr int32_t MILESTONE_HAND_REWARD = 68;

rt::Ref<NotificationData> UniverseFactory::createNotification(const In& data) {
  int32_t type = data.get("type", 0);
  bool isMilestone =
      type == NotificationDataType::NOTIFICATION_BALANCE_MODIFY && data.get("value", 0) == MILESTONE_HAND_REWARD;
  rt::Ref<NotificationData> notification;
  switch (type) {
    case NotificationDataType::NOTIFICATION_CODE_EVAL:
      notification = rt::make<EvalNotificationData>();
      break;
    case NotificationDataType::NOTIFICATION_SHOOT_START:
      notification = rt::make<ShootStartNotificationData>();
      break;
    case NotificationDataType::NOTIFICATION_SHOOTOUT_ROUND_RESULT:
      notification = rt::make<ShootRoundResultNotificationData>();
      break;
    case NotificationDataType::NOTIFICATION_NPAYMENT_COUPON_RECEIVED:
    case NotificationDataType::NOTIFICATION_NPAYMENT_COUPON_EXPIRED:
    case NotificationDataType::NOTIFICATION_NPAYMENT_COUPON_BONUS:
      core::Console::catchError("WOW! coupon notification??? not used anymore");
      [[fallthrough]];
    default:
      notification = rt::make<NotificationData>();
  }
  notification->readExternal(isMilestone ? data.with("type", int32_t{NotificationDataType::LOCAL_MILESTONE_HAND})
                                         : data);
  return notification;
}

}  // namespace poker
