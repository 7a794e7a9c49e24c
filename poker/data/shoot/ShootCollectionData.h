#pragma once

#include "poker/data/shoot/ShootData.h"

namespace poker {

// The shoot-out tournaments.
class ShootCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(ShootCollectionData, UniverseAssetDataContainer)
 public:
  static constexpr const char* CONNECTION_STATE = "shoot.connection_state";  // the player enters or leaves one

  rt::Ref<ShootData> getById(std::string_view) const { return nullptr; }
  std::string enteredID() const { return {}; }  // empty in none
};

}  // namespace poker
