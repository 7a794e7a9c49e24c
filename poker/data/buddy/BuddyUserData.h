#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Somebody among the buddies.
class BuddyUserData : public UniverseAssetDataContainer {
  RT_CLASS(BuddyUserData, UniverseAssetDataContainer)
};

}  // namespace poker
