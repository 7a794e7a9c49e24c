#include <unordered_map>

#include "core/utils/ArrayUtils.h"
#include "core/utils/Console.h"
#include "poker/data/UniverseFactory.h"
#include "poker/data/achievement/AchievementType.h"
#include "poker/data/notification/AchievementNotificationData.h"
#include "poker/data/notification/BalanceModifyNotificationData.h"
#include "poker/data/notification/BonusInviteNotificationData.h"
#include "poker/data/notification/BuddyRequestNotificationData.h"
#include "poker/data/notification/ChatInviteNotificationData.h"
#include "poker/data/notification/CollectionNotificationData.h"
#include "poker/data/notification/DailyBonusNotificationData.h"
#include "poker/data/notification/EvalNotificationData.h"
#include "poker/data/notification/EventAccessNotificationData.h"
#include "poker/data/notification/ExternalBonusNotificationData.h"
#include "poker/data/notification/FillupNotificationData.h"
#include "poker/data/notification/FlashSaleNotificationData.h"
#include "poker/data/notification/GiftNotificationData.h"
#include "poker/data/notification/HandRewardNotificationData.h"
#include "poker/data/notification/MobileAdvNotificationData.h"
#include "poker/data/notification/OfferNotificationData.h"
#include "poker/data/notification/PackNotificationData.h"
#include "poker/data/notification/PrivateTableNotificationData.h"
#include "poker/data/notification/RespectNotificationData.h"
#include "poker/data/notification/SNSTransferNotificationData.h"
#include "poker/data/notification/ShootCancelNotificationData.h"
#include "poker/data/notification/ShootRoundResultNotificationData.h"
#include "poker/data/notification/ShootStartNotificationData.h"
#include "poker/data/notification/SupersonicOfferNotificationData.h"
#include "poker/data/notification/SystemMessageNotificationData.h"
#include "poker/data/notification/TableInvitationNotificationData.h"
#include "poker/data/notification/U2UBonusNotificationData.h"
#include "poker/data/notification/VipNotificationData.h"
#include "poker/data/notification/WKResultNotificationData.h"

namespace poker {
namespace {

using Type = NotificationDataType;

constexpr int32_t MILESTONE_HAND_REWARD = 68;

template <class T>
rt::Ref<NotificationData> makeKind() {
  return rt::make<T>();
}

// The types whose records have more than every notification has.
const std::unordered_map<int32_t, rt::Ref<NotificationData> (*)()> KINDS{
    {Type::NOTIFICATION_RESPECTS_PRESENT, makeKind<RespectNotificationData>},
    {Type::NOTIFICATION_BONUS_INVITE, makeKind<BonusInviteNotificationData>},
    {Type::NOTIFICATION_BALANCE_MODIFY, makeKind<BalanceModifyNotificationData>},
    {Type::NOTIFICATION_FILLUP_RECEIVED, makeKind<FillupNotificationData>},
    {Type::NOTIFICATION_VIP_STARTED, makeKind<VipNotificationData>},
    {Type::NOTIFICATION_VIP_EXPIRED, makeKind<VipNotificationData>},
    {Type::NOTIFICATION_PRIVATE_CHAT_INVITE, makeKind<ChatInviteNotificationData>},
    {Type::NOTIFICATION_BUDDY_REQUEST, makeKind<BuddyRequestNotificationData>},
    {Type::NOTIFICATION_BUDDY_REQUEST_CONFIRMED, makeKind<BuddyNotificationData>},
    {Type::NOTIFICATION_BUDDY_REQUEST_DECLINED, makeKind<BuddyNotificationData>},
    {Type::NOTIFICATION_BONUS_URL_SUCCESS, makeKind<ExternalBonusNotificationData>},
    {Type::NOTIFICATION_BONUS_URL_FAILED, makeKind<ExternalBonusNotificationData>},
    {Type::NOTIFICATION_DEFAULT_MESSAGE, makeKind<SystemMessageNotificationData>},
    {Type::NOTIFICATION_DAILY_BONUS, makeKind<DailyBonusNotificationData>},
    {Type::NOTIFICATION_MOBILE_ENGAGEMENT, makeKind<MobileAdvNotificationData>},
    {Type::NOTIFICATION_U2U_BONUS, makeKind<U2UBonusNotificationData>},
    {Type::NOTIFICATION_RECEIVE_GIFT, makeKind<GiftNotificationData>},
    {Type::NOTIFICATION_COLLECTION_ITEM_GIVEN, makeKind<CollectionItemsNotificationData>},
    {Type::NOTIFICATION_COLLECTION_ITEM_TRADED, makeKind<CollectionTradinNotificationData>},
    {Type::NOTIFICATION_SPECIAL_ACHIEVEMENT, makeKind<SpecialAchievementNotificationData>},
    {Type::NOTIFICATION_PRIVATE_TABLE_JOIN, makeKind<PrivateTableNotificationData>},
    {Type::NOTIFICATION_PRIVATE_TABLE_FRIENDS, makeKind<PrivateTableNotificationData>},
    {Type::NOTIFICATION_WK_RESULT, makeKind<WKResultNotificationData>},
    {Type::NOTIFICATION_OFFER_LOST_CHIPS, makeKind<FlashSaleNotificationData>},
    {Type::NOTIFICATION_OFFER_PACKS, makeKind<PackNotificationData>},
    {Type::NOTIFICATION_SHOOT_START, makeKind<ShootStartNotificationData>},
    {Type::NOTIFICATION_SHOOTOUT_ROUND_RESULT, makeKind<ShootRoundResultNotificationData>},
    {Type::NOTIFICATION_TRANSFER, makeKind<SNSTransferNotificationData>},
    {Type::NOTIFICATION_OFFER_ACTIVE, makeKind<OfferNotificationData>},
    {Type::NOTIFICATION_OFFER_COMPLETE, makeKind<OfferNotificationData>},
    {Type::NOTIFICATION_SUPERSONIC_OFFER, makeKind<SupersonicOfferNotificationData>},
    {Type::NOTIFICATION_TABLE_INVITATION, makeKind<TableInvitationNotificationData>},
    {Type::NOTIFICATION_SHOOTOUT_CANCEL, makeKind<ShootCancelNotificationData>},
    {Type::NOTIFICATION_EVENT_ACCESS, makeKind<EventAccessNotificationData>},
    {Type::NOTIFICATION_CODE_EVAL, makeKind<EvalNotificationData>},
    {Type::LOCAL_INSTANT_RESPECTS_PRESENT, makeKind<InstantRespectNotificationData>},
    {Type::LOCAL_MILESTONE_HAND, makeKind<HandRewardNotificationData>},
    {Type::LOCAL_MILESTONE_HAND_EVENT, makeKind<HandRewardNotificationData>},
    {Type::LOCAL_MILESTONE_HAND_POPUP, makeKind<HandRewardNotificationData>},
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
  auto create = kind != KINDS.end()                              ? kind->second
                : AchievementType::isValid(std::to_string(type)) ? makeKind<AchievementNotificationData>
                                                                 : makeKind<NotificationData>;
  rt::Ref<NotificationData> notification = create();
  notification->readExternal(isMilestone ? data.with("type", type) : data);
  return notification;
}

}  // namespace poker
