#include "poker/mobile/popups/events/EventNotifyPopupFactory.h"

#include <stdexcept>

#include "poker/core/service/Service.h"
#include "poker/data/achievement/AchievementType.h"
#include "poker/data/notification/CollectionNotificationData.h"
#include "poker/mobile/popups/events/EventNotifyKinds.h"

namespace poker {

const rt::Class& EventNotifyPopupFactory::getClass(const EventCenterData& item) {
  using Type = NotificationDataType;
  const int32_t type = item.type();
  if (AchievementType::isValid(std::to_string(type))) return EventNotifyAchievement::classOf();
  switch (type) {
    case Type::LOCAL_LEVELUP:
      return EventNotifyLevelUp::classOf();
    case Type::NOTIFICATION_COLLECTION_ITEM_GIVEN:
      if (const auto* pieces = dynamic_cast<const CollectionItemsNotificationData*>(item.getNotification().get())) {
        return pieces->getChangedPrototypes().size() > 1 ? EventNotifyMultipleCollectionItemsGiven::classOf()
                                                         : EventNotifyCollectionItemGiven::classOf();
      }
      return EventNotifyCollectionItemTraded::classOf();
    case Type::NOTIFICATION_COLLECTION_ITEM_TRADED:
      return EventNotifyCollectionItemTraded::classOf();
    case Type::NOTIFICATION_RESPECTS_PRESENT:
    case Type::LOCAL_INSTANT_RESPECTS_PRESENT:
      return Service::core().me()->isPlayer() ? EventNotifyPresentInGame::classOf() : EventNotifyPresent::classOf();
    case Type::LOCAL_MILESTONE_HAND_EVENT:
      return EventNotifyAnnyversaryHand::classOf();
    case Type::NOTIFICATION_RECEIVE_GIFT:
      return EventNotifyReceiveGift::classOf();
    case Type::NOTIFICATION_BUDDY_REQUEST:
      return EventNotifyBuddy::classOf();
    case Type::NOTIFICATION_FILLUP_RECEIVED:
      return EventNotifyFillup::classOf();
    case Type::NOTIFICATION_BONUS_INVITE:
      return BonusInviteNotifyPopup::classOf();
    case Type::NOTIFICATION_SPECIAL_ACHIEVEMENT:
      return EventNotifyAchievement::classOf();
    default:
      throw std::invalid_argument("unknown event type " + std::to_string(type) + " : " + Type::toString(type));
  }
}

rt::Ref<EventNotifyPopup> EventNotifyPopupFactory::get(const rt::Ref<EventCenterData>& item) {
  const rt::Ref<EventNotifyPopup> toast(static_cast<EventNotifyPopup*>(getClass(*item).create().get()));
  toast->setEventData(item);
  return toast;
}

}  // namespace poker
