#include "poker/data/notification/EventCenterCollectionData.h"

#include <stdexcept>

#include "core/utils/ArrayUtils.h"
#include "core/utils/Platform.h"
#include "poker/data/UniverseData.h"
#include "poker/data/achievement/AchievementType.h"
#include "poker/data/notification/FillupNotificationData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/PreferenceData.h"

namespace poker {

// ---- What belongs into it

bool EventCenterCollectionData::isEvent(const NotificationData& notification) const {
  using Type = NotificationDataType;
  const int32_t type = notification.type();
  const PokerUser* player = universe()->god();
  if (AchievementType::isValid(std::to_string(type))) return true;
  switch (type) {
    case Type::LOCAL_LEVELUP:
    case Type::NOTIFICATION_RESPECTS_PRESENT:
    case Type::LOCAL_INSTANT_RESPECTS_PRESENT:
    case Type::NOTIFICATION_RECEIVE_GIFT:
    case Type::NOTIFICATION_COLLECTION_ITEM_GIVEN:
    case Type::NOTIFICATION_COLLECTION_ITEM_TRADED:
    case Type::NOTIFICATION_BONUS_INVITE:
    case Type::NOTIFICATION_BUDDY_REQUEST:
    case Type::LOCAL_MILESTONE_HAND_EVENT:
    case Type::NOTIFICATION_SPECIAL_ACHIEVEMENT:
      return true;
    case Type::NOTIFICATION_FILLUP_RECEIVED: {
      const auto* purchase = dynamic_cast<const FillupNotificationData*>(&notification);
      return purchase && !purchase->isPayer();
    }
    // Browsers only:
    case Type::NOTIFICATION_BUDDY_REQUEST_CONFIRMED:
    case Type::NOTIFICATION_BUDDY_REQUEST_DECLINED:
      return !core::Platform::mobile();
    case Type::NOTIFICATION_PRIVATE_CHAT_INVITE:
      return !core::Platform::mobile() && player &&
             player->preferences()->getValue(PreferenceType::IGNORE_CHAT_INVITES) == 0;
    case Type::NOTIFICATION_OFFER_LOST_CHIPS:
      return !core::Platform::mobile() && player && player->isPlayer();
    default:
      return false;
  }
}

// ---- Following the notifications

void EventCenterCollectionData::addedToUniverse() {
  auto* notifications = universe()->notifications();
  bag_.listen(notifications, core::DataEvent::ADDED, this, &EventCenterCollectionData::onAdded);
  bag_.listen(notifications, core::DataEvent::REMOVED, this, &EventCenterCollectionData::onRemoved);
}

void EventCenterCollectionData::onAdded(core::DataEvent& event) {
  rt::Ref<NotificationData> notification(dynamic_cast<NotificationData*>(event.target()));
  if (!notification || notification->hiddenForEventCenter || !isEvent(*notification)) return;
  addChild(rt::make<EventCenterData>(notification));
  notification->listen(rt::Event::CHANGE, this, &EventCenterCollectionData::onChange);
}

void EventCenterCollectionData::onRemoved(core::DataEvent& event) {
  auto* notification = dynamic_cast<NotificationData*>(event.target());
  rt::Ref<EventCenterData> item = notification ? getEventCenterItemByID(notification->id()) : nullptr;
  if (!item) return;
  notification->unlisten(rt::Event::CHANGE, this, &EventCenterCollectionData::onChange);
  removeChild(item.get());
}

void EventCenterCollectionData::onChange(rt::Event& event) {
  auto* notification = dynamic_cast<NotificationData*>(event.target());
  rt::Ref<EventCenterData> item = notification ? getEventCenterItemByID(notification->id()) : nullptr;
  if (!item) return;
  item->setIsViewed(false);
  if (getChildIndex(item.get()) != 0) addChild(item);
}

// ---- Items

rt::Ref<EventCenterData> EventCenterCollectionData::getEventCenterItemByID(std::string_view id) const {
  auto found = byID_.find(id);
  return found == byID_.end() ? nullptr : found->second;
}

void EventCenterCollectionData::addChild_before(DataValueObject& child) {
  auto& item = static_cast<EventCenterData&>(child);
  if (hasEventCenterItemByID(item.id())) {
    throw std::invalid_argument("A EventCenterData with id = " + item.id() + " already exists.");
  }
  UniverseAssetDataContainer::addChild_before(child);
  byID_.emplace(item.id(), &item);
}

void EventCenterCollectionData::removeChild_before(DataValueObject& child) {
  UniverseAssetDataContainer::removeChild_before(child);
  byID_.erase(static_cast<EventCenterData&>(child).id());
}

}  // namespace poker
