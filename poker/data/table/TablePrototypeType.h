#pragma once

#include <cstdint>
#include <string>

#include "runtime/Value.h"

namespace poker {

// The kinds of tables, as single bits. Numbers, their texts and names are understood; what is none throws.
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
