#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's achievements.
class AchievementCollectionData : public UserAssetDataContainer {
  RT_CLASS(AchievementCollectionData, UserAssetDataContainer)
};

}  // namespace poker
