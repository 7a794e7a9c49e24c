#include "poker/data/notification/AchievementNotificationData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/achievement/AchievementCollectionData.h"
#include "poker/data/achievement/SpecialAchievementCollectionData.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

const IAchievement* AchievementNotificationData::achievement() const {
  const PokerUser* player = universe() ? universe()->god() : nullptr;
  rt::Ref<AchievementGroupData> group = player ? player->achievements()->getByID(std::to_string(type())) : nullptr;
  return group ? group->resolveValue(value()).get() : nullptr;
}

const IAchievement* SpecialAchievementNotificationData::achievement() const {
  const PokerUser* player = universe() ? universe()->god() : nullptr;
  return player ? player->specialAchievements()->getByID(IDExtractor::get(data()["user_achievement"])).get() : nullptr;
}

void SpecialAchievementNotificationData::addedToUniverse() {
  NotificationData::addedToUniverse();
  const rt::Value& record = data()["user_achievement"];
  const PokerUser* player = universe()->god();
  if (!player || !record.map() || achievement()) return;
  auto one = rt::make<SpecialAchievementData>();
  one->readExternal(record);
  player->specialAchievements()->addChild(one);
}

}  // namespace poker
