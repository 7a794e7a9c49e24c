#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The gifts that there are.
class GiftPrototypeCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(GiftPrototypeCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
