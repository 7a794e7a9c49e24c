#pragma once

#include <string_view>

#include "poker/data/buddy/BuddyUserData.h"

namespace poker {

// The buddies.
class BuddyCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(BuddyCollectionData, UniverseAssetDataContainer)
 public:
  rt::Ref<BuddyUserData> getBuddyByID(std::string_view /*userID*/) const { return nullptr; }
  bool hasBuddy(std::string_view userID) const { return getBuddyByID(userID) != nullptr; }
  bool onlineStateReady() const { return true; }  // it is known who is online
};

}  // namespace poker
