#pragma once

#include <cstdint>
#include <string>

#include "runtime/Value.h"

namespace poker {

// What the player does for an offer. Numbers and names are understood; what is neither throws.
struct OfferType {
  OfferType() = delete;

  static constexpr const char* BUY_REAL = "buy_real";        // he pays real money
  static constexpr const char* PROGRESS = "progress";        // he fulfils a task
  static constexpr const char* BUY_VIRTUAL = "buy_virtual";  // he pays with money of the game

  static std::string toString(const rt::Value& type);
  static int32_t toNumber(const rt::Value& type);
  static bool isValid(const rt::Value& type);
};

struct OfferStateType {
  OfferStateType() = delete;

  static constexpr int32_t ACTIVE = 1;
  static constexpr int32_t USED = 2;  // bought or fulfilled

  static std::string toString(int32_t state);  // throws for what is none
};

}  // namespace poker
