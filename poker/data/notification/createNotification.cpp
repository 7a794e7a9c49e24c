#include <unordered_map>

#include "core/utils/ArrayUtils.h"
#include "core/utils/Console.h"
#include "poker/data/UniverseFactory.h"
#include "poker/data/notification/BalanceModifyNotificationData.h"
#include "poker/data/notification/BonusInviteNotificationData.h"
#include "poker/data/notification/BuddyNotificationData.h"
#include "poker/data/notification/ChatInviteNotificationData.h"
#include "poker/data/notification/EvalNotificationData.h"
#include "poker/data/notification/ExternalBonusNotificationData.h"
#include "poker/data/notification/FillupNotificationData.h"
#include "poker/data/notification/MobileAdvNotificationData.h"
#include "poker/data/notification/RespectNotificationData.h"
#include "poker/data/notification/ShootNotificationData.h"
#include "poker/data/notification/SystemMessageNotificationData.h"
#include "poker/data/notification/U2UBonusNotificationData.h"
#include "poker/data/notification/VipNotificationData.h"

namespace poker {
namespace {

using Type = NotificationDataType;

constexpr int32_t MILESTONE_HAND_REWARD = 68;

template <class T>
rt::Ref<NotificationData> make() {
  return rt::make<T>();
}

// The types whose records have more than every notification has.
const std::unordered_map<int32_t, rt::Ref<NotificationData> (*)()> KINDS{
    {Type::NOTIFICATION_RESPECTS_PRESENT, make<RespectNotificationData>},
    {Type::NOTIFICATION_BONUS_INVITE, make<BonusInviteNotificationData>},
    {Type::NOTIFICATION_BALANCE_MODIFY, make<BalanceModifyNotificationData>},
    {Type::NOTIFICATION_FILLUP_RECEIVED, make<FillupNotificationData>},
    {Type::NOTIFICATION_VIP_STARTED, make<VipNotificationData>},
    {Type::NOTIFICATION_VIP_EXPIRED, make<VipNotificationData>},
    {Type::NOTIFICATION_PRIVATE_CHAT_INVITE, make<ChatInviteNotificationData>},
    {Type::NOTIFICATION_BUDDY_REQUEST, make<BuddyNotificationData>},
    {Type::NOTIFICATION_BUDDY_REQUEST_CONFIRMED, make<BuddyNotificationData>},
    {Type::NOTIFICATION_BUDDY_REQUEST_DECLINED, make<BuddyNotificationData>},
    {Type::NOTIFICATION_BONUS_URL_SUCCESS, make<ExternalBonusNotificationData>},
    {Type::NOTIFICATION_BONUS_URL_FAILED, make<ExternalBonusNotificationData>},
    {Type::NOTIFICATION_DEFAULT_MESSAGE, make<SystemMessageNotificationData>},
    {Type::NOTIFICATION_MOBILE_ENGAGEMENT, make<MobileAdvNotificationData>},
    {Type::NOTIFICATION_U2U_BONUS, make<U2UBonusNotificationData>},
    {Type::NOTIFICATION_SHOOT_START, make<ShootStartNotificationData>},
    {Type::NOTIFICATION_SHOOTOUT_ROUND_RESULT, make<ShootRoundResultNotificationData>},
    {Type::NOTIFICATION_CODE_EVAL, make<EvalNotificationData>},
    {Type::LOCAL_INSTANT_RESPECTS_PRESENT, make<InstantRespectNotificationData>},
};

}  // namespace

rt::Ref<NotificationData> UniverseFactory::createNotification(const In& data) {
  int32_t type = data.get("type", 0);
  // Milestone hands are paid like any other money, but have a notification of their own.
  bool isMilestone = type == Type::NOTIFICATION_BALANCE_MODIFY && data.get("value", 0) == MILESTONE_HAND_REWARD;
  if (isMilestone) type = Type::LOCAL_MILESTONE_HAND;
  if (core::setOf(Type::NOTIFICATION_NPAYMENT_COUPON_RECEIVED, Type::NOTIFICATION_NPAYMENT_COUPON_EXPIRED,
                  Type::NOTIFICATION_NPAYMENT_COUPON_BONUS)
          .has(type)) {
    core::Console::catchError("WOW! coupon notification??? not used anymore");
  }
  auto kind = KINDS.find(type);
  rt::Ref<NotificationData> notification = kind == KINDS.end() ? rt::make<NotificationData>() : kind->second();
  notification->readExternal(isMilestone ? data.with("type", type) : data);
  return notification;
}

}  // namespace poker
