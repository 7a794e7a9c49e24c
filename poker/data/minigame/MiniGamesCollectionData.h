#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The mini-games.
class MiniGamesCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(MiniGamesCollectionData, UniverseAssetDataContainer)
};

}  // namespace poker
