#pragma once

#include <cstdint>
#include <string>

#include "runtime/Value.h"

namespace poker {

// What sets a kind of gift apart in the shop.
struct GiftFlag {
  GiftFlag() = delete;

  enum : int32_t { COMMON = 0, VIP = 1, PROMO = 2 };
};

// Who may see from whom a gift comes, and what he wrote. Servers use the names or their numbers, 0 to 2.
struct GiftAccessType {
  GiftAccessType() = delete;

  static constexpr const char* PUBLIC = "common";
  static constexpr const char* PRIVATE = "private";   // the two of them
  static constexpr const char* ANONYMOUS = "anonym";  // nobody but the giver

  // Of a name or a number. What is neither throws.
  static std::string toString(const rt::Value& value);
  static int32_t toNumber(const rt::Value& value);
};

// Why a gift flies to a seat.
struct GiftReasonType {
  GiftReasonType() = delete;

  static constexpr const char* USER = "user";  // another player gives it
  static constexpr const char* TIP = "tip";    // the croupier's thanks
  static constexpr const char* NEWYEAR = "newyear";
  static constexpr const char* FEB23 = "23Feb";
  static constexpr const char* MARCH8 = "promo_event_march8";
};

}  // namespace poker
