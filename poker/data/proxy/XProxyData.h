#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The way to the servers.
class XProxyData : public UniverseAssetDataContainer {
  RT_CLASS(XProxyData, UniverseAssetDataContainer)
};

}  // namespace poker
