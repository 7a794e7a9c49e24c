#pragma once

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

class UserData;

// Whom the player ignores.
class BlackListCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(BlackListCollectionData, UniverseAssetDataContainer)
 public:
  bool containsUser(const UserData& /*user*/) const { return false; }
};

}  // namespace poker
