#pragma once

#include <cstdint>

namespace poker {

// The kinds of rooms.
struct RoomPrototypeType {
  RoomPrototypeType() = delete;

  enum : int32_t { COMMON = 0, SITNGO = 1, WEEK = 2, SHOOTOUT = 3, NROUNDS = 4, QUALIFIERS = 5 };
};

}  // namespace poker
