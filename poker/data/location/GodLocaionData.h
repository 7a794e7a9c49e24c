#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Where the player is.
class GodLocaionData : public UniverseAssetDataContainer {
  RT_CLASS(GodLocaionData, UniverseAssetDataContainer)
};

}  // namespace poker
