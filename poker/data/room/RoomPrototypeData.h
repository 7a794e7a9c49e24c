#pragma once

#include "poker/data/prototype/PrototypeData.h"
#include "poker/data/room/RoomPrototypeType.h"

namespace poker {

// A group of rooms.
class RoomPrototypeData : public PrototypeData {
  RT_CLASS(RoomPrototypeData, PrototypeData)
 public:
  RoomPrototypeData() : PrototypeData(PrototypeCategoryType::ROOM) {}

  int32_t type() const { return RoomPrototypeType::COMMON; }
};

}  // namespace poker
