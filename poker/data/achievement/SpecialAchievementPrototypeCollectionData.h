#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The special achievements that there are.
class SpecialAchievementPrototypeCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(SpecialAchievementPrototypeCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
