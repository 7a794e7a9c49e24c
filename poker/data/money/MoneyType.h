#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "runtime/Value.h"

namespace poker {

// The currencies of the game. The model holds a currency as its number, servers name it: both, and the number as a
// text, are understood everywhere. What is none throws.
struct MoneyType {
  MoneyType() = delete;

  static constexpr int32_t COINS = 1;
  static constexpr int32_t RESPECTS = 2;
  static constexpr int32_t CHIPS = 3;
  static constexpr int32_t WEEKLY_CHIPS = 4;

  static std::string toString(const rt::Value& currency);  // "weekly_chips"
  static int32_t toNumber(const rt::Value& currency);
  static bool isValid(const rt::Value& currency);
  static std::vector<int32_t> getAllNumbers() { return {COINS, RESPECTS, CHIPS, WEEKLY_CHIPS}; }
};

// What is asked of a balance: all of it, or what isn't tied up at a table.
enum class Balance : bool { Whole, Available };

}  // namespace poker
