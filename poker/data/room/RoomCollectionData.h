#pragma once

#include "poker/data/room/RoomData.h"

namespace poker {

// The rooms.
class RoomCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(RoomCollectionData, UniverseAssetDataContainer)
 public:
  rt::Ref<RoomData> getRoomByID(std::string_view) const { return nullptr; }
};

}  // namespace poker
