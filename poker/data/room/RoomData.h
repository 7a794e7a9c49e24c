#pragma once

#include "poker/data/room/RoomAssetData.h"

namespace poker {

class RoomPrototypeData;

// One room.
class RoomData : public UniverseAssetDataContainer, public IRoomAsset {
  RT_CLASS(RoomData, UniverseAssetDataContainer)
 public:
  std::string connectionIdent() const { return {}; }
  RoomData* room() const override { return const_cast<RoomData*>(this); }
  RoomPrototypeData* proto() const { return nullptr; }
};

}  // namespace poker
