#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The collections that there are.
class CollectionPrototypeDataContainer : public UniverseAssetDataContainer {
  RT_CLASS(CollectionPrototypeDataContainer, UniverseAssetDataContainer)
};

}  // namespace poker
