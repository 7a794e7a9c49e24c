#pragma once

#include <cstdint>
#include <string>

#include "runtime/Value.h"

namespace poker {

// The types of tables, as single bits. The functions accept them as numbers, numeric strings or names; `toNumber`
// throws for anything else.
struct TablePrototypeType {
  TablePrototypeType() = delete;

  static constexpr int32_t COMMON = 1;
  static constexpr int32_t FAST = 2;
  static constexpr int32_t FLIP = 4;
  static constexpr int32_t VIP = 8;
  static constexpr uint32_t ALL = 15;

  static std::string toString(const rt::Value& type);
  static int32_t toNumber(const rt::Value& type);
  static bool isValid(const rt::Value& type);
};

}  // namespace poker
