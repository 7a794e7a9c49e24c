#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The player's buddies.
class BuddyCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(BuddyCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
