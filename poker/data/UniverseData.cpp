#include "poker/data/UniverseData.h"

#include "poker/data/achievement/AchievementPrototypeCollectionData.h"
#include "poker/data/achievement/SpecialAchievementPrototypeCollectionData.h"
#include "poker/data/buddy/BlackListCollectionData.h"
#include "poker/data/buddy/BuddyCollectionData.h"
#include "poker/data/buddy/CallableUsersData.h"
#include "poker/data/chat/ChatCollectionData.h"
#include "poker/data/collection/CollectionPrototypeDataContainer.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/daily/DailyBonusMonitorData.h"
#include "poker/data/gift/GiftPrototypeCollectionData.h"
#include "poker/data/gift/ShopData.h"
#include "poker/data/location/GodLocaionData.h"
#include "poker/data/minigame/MiniGamesCollectionData.h"
#include "poker/data/minigame/MysteryBoxData.h"
#include "poker/data/notification/EventCenterCollectionData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/proxy/BackendsData.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/record/GameRecordCollectionData.h"
#include "poker/data/referral/ReferralCollectionData.h"
#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/room/RoomPrototypeCollectionData.h"
#include "poker/data/shoot/ShootCollectionData.h"
#include "poker/data/tree/UniverseAssetHeap.h"
#include "poker/data/user/LevelCollectionData.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

UniverseData::UniverseData() { setName("universe"); }
UniverseData::~UniverseData() { releaseOwned(); }

void UniverseData::assemble() {
  DataValueObjectContainer::assemble();
  setUniverse(this);
  addFixed(achievementPrototypes_);
  addFixed(assetHeap_);
  addFixed(backends_);
  addFixed(proxy_);
  addFixed(roomPrototypes_);
  addFixed(giftPrototypes_);
  addFixed(collectionPrototypes_);
  addFixed(rooms_);
  addFixed(config_);
  addFixed(notifications_);
  addFixed(events_);
  addFixed(shootouts_);
  addFixed(levels_);
  addFixed(people_);
  addFixed(shop_);
  addFixed(buddies_);
  addFixed(callableUsers_);
  addFixed(blackList_);
  addFixed(chats_);
  addFixed(miniGames_);
  addFixed(gameRecords_);
  addFixed(mysteryBox_);
  addFixed(referral_);
  addFixed(daily_);
  addFixed(location_);
  addFixed(specialAchievementPrototypes_);
}

template <class T>
void UniverseData::addFixed(rt::Ref<T>& child) {
  child = rt::make<T>();
  addChild(child);
}

}  // namespace poker
