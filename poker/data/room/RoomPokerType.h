#pragma once

#include <cstdint>

namespace poker {

// Which poker is played in a room.
struct RoomPokerType {
  RoomPokerType() = delete;

  enum : int32_t { HOLDEM = 0, OMAHA = 1 };
};

}  // namespace poker
