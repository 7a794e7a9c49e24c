#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Effects around a user or a table.
class EffectCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(EffectCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
