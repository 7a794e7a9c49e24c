#pragma once

#include "poker/data/achievement/AchievementData.h"

namespace poker {

// A user's achievements. They are made when somebody first looks at them, without those that only his friends see.
class AchievementCollectionData : public UserAssetDataContainer {
  RT_CLASS(AchievementCollectionData, UserAssetDataContainer)
 public:
  std::vector<rt::Ref<AchievementGroupData>> getAll();         // where he is furthest first
  rt::Ref<AchievementGroupData> getByID(std::string_view id);  // or null
  double getPersent();  // his share of all levels, with two decimals; not a number where there are none

 protected:
  void removedFromUniverse() override { removeChildren(); }

 private:
  void build();
};

}  // namespace poker
