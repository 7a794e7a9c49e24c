#pragma once

#include <string_view>

#include "poker/data/buddy/BuddyUserData.h"

namespace poker {

// The buddies.
class BuddyCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(BuddyCollectionData, UniverseAssetDataContainer)
 public:
  rt::Ref<BuddyUserData> getBuddyByID(std::string_view /*userID*/) const { return nullptr; }
};

}  // namespace poker
