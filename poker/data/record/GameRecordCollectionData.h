#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Recorded hands.
class GameRecordCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(GameRecordCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
