#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Whom the player ignores.
class BlackListCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(BlackListCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
