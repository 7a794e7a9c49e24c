#pragma once

#include <string>
#include <string_view>

#include "runtime/Value.h"

namespace core {

// The tokens of the conditions that the server sends: requirements, environment conditions, offers.
struct TokenType {
  TokenType() = delete;

  static constexpr const char* ADD = "+";
  static constexpr const char* MULTIPLY = "*";
  static constexpr const char* DIVIDE = "/";
  static constexpr const char* EQUAL = "=";
  static constexpr const char* NOT_EQUAL = "!=";
  static constexpr const char* GREATER = ">";
  static constexpr const char* GREATER_OR_EQUAL = ">=";
  static constexpr const char* LESS = "<";
  static constexpr const char* LESS_OR_EQUAL = "<=";
  static constexpr const char* OR = "||";
  static constexpr const char* AND = "&&";
  static constexpr const char* PERCENT = "%";

  // As the player reads it before a value: "at least". Empty for "=", which shows the value alone.
  static std::string getText(std::string_view token);
  // Whether it compares two values.
  static bool comparable(std::string_view token);
  // False for a token that compares nothing. For "||" and "&&" the second operand is a list, of which the first must
  // equal one element or all of them.
  static bool compare(std::string_view token, const rt::Value& a, const rt::Value& b);
};

}  // namespace core
