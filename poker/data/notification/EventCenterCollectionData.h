#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The feed of what happened.
class EventCenterCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(EventCenterCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
