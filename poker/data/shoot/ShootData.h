#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// One shoot-out tournament.
class ShootData : public UniverseAssetDataContainer {
  RT_CLASS(ShootData, UniverseAssetDataContainer)
};

}  // namespace poker
