#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// What links into the game carry.
class ReferralCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(ReferralCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
