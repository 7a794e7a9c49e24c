#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A user's collections.
class CollectionDataContainer : public UserAssetDataContainer {
  RT_CLASS(CollectionDataContainer, UserAssetDataContainer)
};

}  // namespace poker
