#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's special achievements.
class SpecialAchievementCollectionData : public UserAssetDataContainer {
  RT_CLASS(SpecialAchievementCollectionData, UserAssetDataContainer)
};

}  // namespace poker
