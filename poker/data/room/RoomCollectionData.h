#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The rooms.
class RoomCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(RoomCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
