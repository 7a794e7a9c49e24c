#pragma once

#include <cstdint>

namespace poker {

// The kinds of tables.
struct TablePrototypeType {
  TablePrototypeType() = delete;

  enum : int32_t { COMMON = 1, FAST = 2, FLIP = 4, VIP = 8 };
};

}  // namespace poker
