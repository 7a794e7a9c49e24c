#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The mystery box.
class MysteryBoxData : public UniverseAssetDataContainer {
  RT_CLASS(MysteryBoxData, UniverseAssetDataContainer)
};

}  // namespace poker
