#pragma once

#include "poker/data/room/RoomAssetData.h"

namespace poker {

// One room.
class RoomData : public UniverseAssetDataContainer, public IRoomAsset {
  RT_CLASS(RoomData, UniverseAssetDataContainer)
 public:
  std::string connectionIdent() const { return {}; }
  RoomData* room() const override { return const_cast<RoomData*>(this); }
};

}  // namespace poker
