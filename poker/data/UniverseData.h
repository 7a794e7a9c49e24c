#pragma once

#include "poker/data/tree/DataValueObjectContainer.h"

namespace poker {

class AchievementPrototypeCollectionData;
class BackendsData;
class BlackListCollectionData;
class BuddyCollectionData;
class CallableUsersData;
class ChatCollectionData;
class CollectionPrototypeDataContainer;
class ConfigurationData;
class DailyBonusMonitorData;
class EventCenterCollectionData;
class GameRecordCollectionData;
class GiftPrototypeCollectionData;
class GodLocaionData;
class LevelCollectionData;
class MiniGamesCollectionData;
class MysteryBoxData;
class NotificationCollectionData;
class ReferralCollectionData;
class RoomCollectionData;
class RoomPrototypeCollectionData;
class ShootCollectionData;
class ShopData;
class SpecialAchievementPrototypeCollectionData;
class UniverseAssetHeap;
class UserCollectionData;
class XProxyData;

// The root of the data model: everything that the client knows of the game's world hangs below it, in a fixed set of
// children. They live as long as the root, and its accessors answer until the end.
class UniverseData : public DataValueObjectContainer {
  RT_CLASS(UniverseData, DataValueObjectContainer)
 public:
  UniverseData();
  ~UniverseData() override;

  UniverseData* universe() const override { return const_cast<UniverseData*>(this); }

  // ---- The children, in their order

  AchievementPrototypeCollectionData* achievementPrototypes() const { return achievementPrototypes_.get(); }
  UniverseAssetHeap* assetHeap() const { return assetHeap_.get(); }
  BackendsData* backends() const { return backends_.get(); }
  XProxyData* proxy() const { return proxy_.get(); }
  RoomPrototypeCollectionData* roomPrototypes() const { return roomPrototypes_.get(); }
  GiftPrototypeCollectionData* giftPrototypes() const { return giftPrototypes_.get(); }
  CollectionPrototypeDataContainer* collectionPrototypes() const { return collectionPrototypes_.get(); }
  RoomCollectionData* rooms() const { return rooms_.get(); }
  ConfigurationData* config() const { return config_.get(); }
  NotificationCollectionData* notifications() const { return notifications_.get(); }
  EventCenterCollectionData* events() const { return events_.get(); }
  ShootCollectionData* shootouts() const { return shootouts_.get(); }
  LevelCollectionData* levels() const { return levels_.get(); }
  UserCollectionData* people() const { return people_.get(); }
  ShopData* shop() const { return shop_.get(); }
  BuddyCollectionData* buddies() const { return buddies_.get(); }
  CallableUsersData* callableUsers() const { return callableUsers_.get(); }
  BlackListCollectionData* blackList() const { return blackList_.get(); }
  ChatCollectionData* chats() const { return chats_.get(); }
  MiniGamesCollectionData* miniGames() const { return miniGames_.get(); }
  GameRecordCollectionData* gameRecords() const { return gameRecords_.get(); }
  MysteryBoxData* mysteryBox() const { return mysteryBox_.get(); }
  ReferralCollectionData* referral() const { return referral_.get(); }
  DailyBonusMonitorData* daily() const { return daily_.get(); }
  GodLocaionData* location() const { return location_.get(); }
  SpecialAchievementPrototypeCollectionData* specialAchievementPrototypes() const { return specialAchievementPrototypes_.get(); }

 protected:
  void assemble() override;

 private:
  template <class T>
  void addFixed(rt::Ref<T>& child);

  rt::Ref<AchievementPrototypeCollectionData> achievementPrototypes_;
  rt::Ref<UniverseAssetHeap> assetHeap_;
  rt::Ref<BackendsData> backends_;
  rt::Ref<XProxyData> proxy_;
  rt::Ref<RoomPrototypeCollectionData> roomPrototypes_;
  rt::Ref<GiftPrototypeCollectionData> giftPrototypes_;
  rt::Ref<CollectionPrototypeDataContainer> collectionPrototypes_;
  rt::Ref<RoomCollectionData> rooms_;
  rt::Ref<ConfigurationData> config_;
  rt::Ref<NotificationCollectionData> notifications_;
  rt::Ref<EventCenterCollectionData> events_;
  rt::Ref<ShootCollectionData> shootouts_;
  rt::Ref<LevelCollectionData> levels_;
  rt::Ref<UserCollectionData> people_;
  rt::Ref<ShopData> shop_;
  rt::Ref<BuddyCollectionData> buddies_;
  rt::Ref<CallableUsersData> callableUsers_;
  rt::Ref<BlackListCollectionData> blackList_;
  rt::Ref<ChatCollectionData> chats_;
  rt::Ref<MiniGamesCollectionData> miniGames_;
  rt::Ref<GameRecordCollectionData> gameRecords_;
  rt::Ref<MysteryBoxData> mysteryBox_;
  rt::Ref<ReferralCollectionData> referral_;
  rt::Ref<DailyBonusMonitorData> daily_;
  rt::Ref<GodLocaionData> location_;
  rt::Ref<SpecialAchievementPrototypeCollectionData> specialAchievementPrototypes_;
};

}  // namespace poker
