#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The room groups.
class RoomPrototypeCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(RoomPrototypeCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
