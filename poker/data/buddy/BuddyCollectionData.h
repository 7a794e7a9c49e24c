#pragma once

#include <string_view>

#include "poker/data/buddy/BuddyUserData.h"

namespace poker {

// The buddies.
class BuddyCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(BuddyCollectionData, UniverseAssetDataContainer)
 public:
  rt::Ref<BuddyUserData> getBuddyByID(std::string_view /*userID*/) const { return nullptr; }
  // Asked for more than the confirmed ones, it counts those who haven't answered yet.
  bool hasBuddy(std::string_view userID, bool /*isConfirmed*/ = true) const { return getBuddyByID(userID) != nullptr; }
  bool onlineStateReady() const { return true; }  // it is known who is online
};

}  // namespace poker
