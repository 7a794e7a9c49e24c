#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The servers' notices for the player.
class NotificationCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(NotificationCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
