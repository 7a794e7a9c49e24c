#pragma once

#include "core/unit/IIDUnit.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

class UserLocationData;

// Somebody among the buddies.
class BuddyUserData : public UniverseAssetDataContainer, public IUserAsset, public core::IIDUnit {
  RT_CLASS(BuddyUserData, UniverseAssetDataContainer)
 public:
  explicit BuddyUserData(std::string id = {}) : id_(std::move(id)) {}

  const std::string& id() const override { return id_; }
  UserData* user() const override { return nullptr; }
  bool isBuddy() const { return true; }        // he has agreed
  rt::Ref<UserLocationData> location() const;  // or null

 private:
  std::string id_;
};

}  // namespace poker
