#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The shoot-out tournaments.
class ShootCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(ShootCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
