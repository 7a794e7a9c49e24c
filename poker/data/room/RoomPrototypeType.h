#pragma once

#include <cstdint>
#include <string>

#include "runtime/Value.h"

namespace poker {

// The kinds of rooms. Numbers, their texts and names are understood.
struct RoomPrototypeType {
  RoomPrototypeType() = delete;

  static constexpr int32_t COMMON = 0;
  static constexpr int32_t SITNGO = 1;
  static constexpr int32_t WEEK = 2;
  static constexpr int32_t SHOOTOUT = 3;
  static constexpr int32_t NROUNDS = 4;
  static constexpr int32_t QUALIFIERS = 5;

  static std::string toString(const rt::Value& type);
  static int32_t toNumber(const rt::Value& type);  // `COMMON` for what is none
  static bool isSNGRules(const rt::Value& type);
  static bool isNRoundsRules(const rt::Value& type);
};

// Which poker is played in a room.
struct RoomPokerType {
  RoomPokerType() = delete;

  static constexpr int32_t HOLDEM = 0;
  static constexpr int32_t OMAHA = 1;

  static std::string toString(const rt::Value& type);
  static int32_t toNumber(const rt::Value& type);  // `HOLDEM` for what is none
};

}  // namespace poker
