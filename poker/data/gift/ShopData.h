#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// What the gift shop sells.
class ShopData : public UniverseAssetDataContainer {
  RT_CLASS(ShopData, UniverseAssetDataContainer)
};

}  // namespace poker
