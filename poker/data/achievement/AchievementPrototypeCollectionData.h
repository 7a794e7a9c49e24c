#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The achievements that there are.
class AchievementPrototypeCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(AchievementPrototypeCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
