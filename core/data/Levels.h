#pragma once

#include <cstdint>

namespace core {

// The levels of players, which follow from their experience. Clients and their host work them out alike.
struct Levels {
  Levels() = delete;

  static constexpr int32_t LAST = 217;  // the first one is 1

  static int32_t reachedBy(double experience);
  static int32_t beginOf(int32_t level);  // the least experience; beyond the last level that of the last one
};

}  // namespace core
