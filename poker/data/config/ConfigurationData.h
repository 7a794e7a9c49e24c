#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// The servers' settings.
class ConfigurationData : public UniverseAssetDataContainer {
  RT_CLASS(ConfigurationData, UniverseAssetDataContainer)
};

}  // namespace poker
