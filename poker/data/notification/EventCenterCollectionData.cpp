#include "poker/data/notification/EventCenterCollectionData.h"

#include <stdexcept>

#include "poker/data/UniverseData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/notification/NotificationKind.h"

namespace poker {

// ---- Notifications

void EventCenterCollectionData::addedToUniverse() {
  universe()->notifications()->hear<NotificationData>(bag(), this, &EventCenterCollectionData::onAdded);
  universe()->notifications()->hearEnd<NotificationData>(bag(), this, &EventCenterCollectionData::onRemoved);
}

void EventCenterCollectionData::onAdded(NotificationData& notification) {
  if (notification.hiddenForEventCenter || !NotificationKind::isEvent(notification)) return;
  addChild(rt::make<EventCenterData>(rt::Ref(&notification)));
  notification.listen(rt::Event::CHANGE, this, &EventCenterCollectionData::onChange);
}

void EventCenterCollectionData::onRemoved(NotificationData& notification) {
  const rt::Ref<EventCenterData> item = getEventCenterItemByID(notification.id());
  if (!item) return;
  notification.unlisten(rt::Event::CHANGE, this, &EventCenterCollectionData::onChange);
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
