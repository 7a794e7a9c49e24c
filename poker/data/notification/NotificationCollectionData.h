#pragma once

#include <map>
#include <set>
#include <unordered_map>

#include "core/event/DataEvent.h"
#include "core/utils/Bag.h"
#include "poker/data/notification/NotificationData.h"

namespace poker {

// The announcements that the player hasn't taken yet. What comes twice, or too late, is refused. While he is busy,
// those of locked types wait; on release they come in their order.
//
// "added" and "removed" bubble from each record. Whoever cares for one class of them says
//
//   universe()->notifications()->hear<GiftNotificationData>(bag_, this, &Gifts::take);
class NotificationCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(NotificationCollectionData, UniverseAssetDataContainer)
 public:
  using List = std::vector<rt::Ref<NotificationData>>;

  // The record as it stands here, perhaps in another one; null where it was refused or waits.
  rt::Ref<core::IData> addChild(const rt::Ref<core::IData>& notification) override;

  const List& getList() const { return list_; }  // the newest first
  rt::Ref<NotificationData> getNotificationByID(std::string_view id) const;
  bool hasNotification(std::string_view id) const { return getNotificationByID(id) != nullptr; }
  enum class Waiting : bool { LeftOut, Included };
  List getNotificationsByType(int32_t type, Waiting waiting = Waiting::Included) const;  // waiting ones come last
  rt::Ref<NotificationData> getFirstNotificationByType(int32_t type) const;              // the newest
  // Null where there is none.
  rt::Ref<NotificationData> removeNotificationByID(std::string_view id, Waiting waiting = Waiting::Included);

  // ---- Hearing of them, until the bag is emptied. The member function takes the record, and the event if it wants to.

  template <class N, class T, class H>
  void hear(core::Bag& bag, T* listener, H take, int priority = 0) {
    hearChange<N>(core::DataEvent::ADDED, bag, listener, take, priority);
  }
  template <class N, class T, class H>
  void hearEnd(core::Bag& bag, T* listener, H take, int priority = 0) {
    hearChange<N>(core::DataEvent::REMOVED, bag, listener, take, priority);
  }

  // ---- Locks. A type is locked or not, however often it was locked.

  using Types = std::vector<int32_t>;
  bool hasLock(int32_t type) const { return locks_.contains(type); }
  void addLock(const Types& types) { locks_.insert(types.begin(), types.end()); }
  void removeLock(const Types& types);
  bool hasLockedNotification(std::string_view id) const;

 protected:
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;  // throws for an id that is there already
  void removeChild_before(DataValueObject& child) override;
  void removedFromUniverse() override { removeChildren(); }

 private:
  template <class N, class T, class H>
  void hearChange(const char* change, core::Bag& bag, T* listener, H take, int priority) {
    listener->markHandler();
    const rt::Listener pick(rt::function([watched = rt::Weak<T>(listener), take](rt::Arguments heard) -> rt::Value {
      auto& event = *heard[0].as<rt::Event>();
      const rt::Ref<N> one(dynamic_cast<N*>(event.target()));  // parts of them are added and removed, too
      const rt::Ref<T> owner = watched.lock();
      if (!one || !owner) return {};
      if constexpr (std::is_invocable_v<H, T&, N&, rt::Event&>) {
        std::invoke(take, *owner, *one, event);
      } else {
        std::invoke(take, *owner, *one);
      }
      return {};
    }));
    addEventListener(change, pick, false, priority);
    bag.undo([all = rt::Weak<NotificationCollectionData>(this), change, pick] {
      if (const auto here = all.lock()) here->removeEventListener(change, pick);
    });
  }

  void endOffersMissingIn(const In& announced);
  bool isKnown(const std::string& id) const { return hasNotification(id) || deleted_.contains(id); }

  List list_;
  std::map<int32_t, List> byType_;
  std::set<std::string, std::less<>> deleted_;
  int64_t forgottenAt_ = 0;
  List queue_;  // the oldest first; one for each id, the latest
  std::set<int32_t> locks_;
};

}  // namespace poker
