#pragma once

#include <string>

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// Whom the player can call to his table through his network.
class CallableUsersData : public UniverseAssetData {
  RT_CLASS(CallableUsersData, UniverseAssetData)
 public:
  bool canCall(const std::string& /*userID*/) const { return false; }
  void call(const std::string& /*userID*/) {}
};

}  // namespace poker
