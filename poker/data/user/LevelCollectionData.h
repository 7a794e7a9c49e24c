#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The levels.
class LevelCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(LevelCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
