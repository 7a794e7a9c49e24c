#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's gifts.
class GiftCollectionData : public UserAssetDataContainer {
  RT_CLASS(GiftCollectionData, UserAssetDataContainer)
};

}  // namespace poker
