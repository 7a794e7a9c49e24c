#pragma once

#include <map>

#include "poker/data/notification/EventCenterData.h"

namespace poker {

// The feed of what has happened to the player. It follows the universe's notifications: those that tell of an event
// have an item here for as long as they are there, and it comes to the front when something about them is new.
class EventCenterCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(EventCenterCollectionData, UniverseAssetDataContainer)
 public:
  std::vector<rt::Ref<EventCenterData>> getList() const { return childrenAs<EventCenterData>(); }  // the newest first
  rt::Ref<EventCenterData> getEventCenterItemByID(std::string_view id) const;                      // or null
  bool hasEventCenterItemByID(std::string_view id) const { return byID_.contains(id); }

  // To the front, also from another place in the feed.
  rt::Ref<core::IData> addChild(const rt::Ref<core::IData>& item) override { return addChildAt(item, 0); }

 protected:
  void addedToUniverse() override;
  void addChild_before(DataValueObject& child) override;  // throws for an id that is there already
  void removeChild_before(DataValueObject& child) override;

 private:
  void onAdded(NotificationData& notification);
  void onRemoved(NotificationData& notification);
  void onChange(rt::Event& event);

  std::map<std::string, EventCenterData*, std::less<>> byID_;
};

}  // namespace poker
