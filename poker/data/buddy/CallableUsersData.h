#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Whom the player can call to his table.
class CallableUsersData : public UniverseAssetData {
  RT_CLASS(CallableUsersData, UniverseAssetData)
};

}  // namespace poker
