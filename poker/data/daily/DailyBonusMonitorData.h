#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The daily bonus.
class DailyBonusMonitorData : public UniverseAssetDataContainer {
  RT_CLASS(DailyBonusMonitorData, UniverseAssetDataContainer)
};

}  // namespace poker
