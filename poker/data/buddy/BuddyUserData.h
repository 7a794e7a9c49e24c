#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

class UserLocationData;

// Somebody among the buddies.
class BuddyUserData : public UniverseAssetDataContainer, public IUserAsset {
  RT_CLASS(BuddyUserData, UniverseAssetDataContainer)
 public:
  UserData* user() const override { return nullptr; }
  rt::Ref<UserLocationData> location() const;  // or null
};

}  // namespace poker
