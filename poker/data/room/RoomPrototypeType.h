#pragma once

#include <cstdint>
#include <string>

#include "runtime/Value.h"

namespace poker {

// The kinds of rooms. Numbers, their texts and names are understood.
struct RoomPrototypeType {
  RoomPrototypeType() = delete;

  enum : int32_t { COMMON = 0, SITNGO = 1, WEEK = 2, SHOOTOUT = 3, NROUNDS = 4, QUALIFIERS = 5 };

  static std::string toString(const rt::Value& type);
  static int32_t toNumber(const rt::Value& type);  // `COMMON` for what is none
  static bool isSNGRules(const rt::Value& type);
  static bool isNRoundsRules(const rt::Value& type);
};

// Which poker is played in a room.
struct RoomPokerType {
  RoomPokerType() = delete;

  enum : int32_t { HOLDEM = 0, OMAHA = 1 };

  static std::string toString(const rt::Value& type);
  static int32_t toNumber(const rt::Value& type);  // `HOLDEM` for what is none
};

}  // namespace poker
