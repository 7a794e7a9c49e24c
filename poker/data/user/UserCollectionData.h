#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Everybody whom the client knows.
class UserCollectionData : public UniverseAssetData {
  RT_CLASS(UserCollectionData, UniverseAssetData)
};

}  // namespace poker
