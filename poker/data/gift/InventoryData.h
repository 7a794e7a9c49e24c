#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// What a user owns from the shop.
class InventoryData : public UserAssetDataContainer {
  RT_CLASS(InventoryData, UserAssetDataContainer)
};

}  // namespace poker
