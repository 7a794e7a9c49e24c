#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The game servers.
class BackendsData : public UniverseAssetDataContainer {
  RT_CLASS(BackendsData, UniverseAssetDataContainer)
};

}  // namespace poker
