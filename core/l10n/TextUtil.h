#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/l10n/ExponentFormatter.h"
#include "runtime/Value.h"

namespace rt {
class TextField;
}

namespace core {

// How the player reads amounts.
struct TextUtil {
  TextUtil() = delete;

  // Stands between groups of digits where there is a fraction; whole numbers follow the language. Set once the player's
  // language is known; until then the language's own.
  static inline std::optional<std::string> CURRENCY_SPACE;

  static constexpr std::string_view LEVELS_SIGNS[] = {"", "K", "M", "B", "T"};
  static constexpr int LEVELS_SIGNS_COUNT = 5;

  // "1,234,567.5"; of a number or a text.
  static std::string currencyFormat(const rt::Value& value);

  struct NumberOptions {
    bool countPoint = true;  // the point takes one of the characters
    bool keepLetter = true;  // so does the letter
    bool group = false;
  };
  // "12K", "1.2M": at most so many characters, at most so many decimals.
  static std::string numberFormat(double value, int limit = 4, int decimals = 2,
                                  NumberOptions options = {true, true, false});

  struct LevelOptions {
    bool wholeBillions = false;    // "2B", not "2.00B"
    bool millionDecimals = false;  // "1.23M", not "1M"
    bool space = false;            // "1 M"
  };
  // In thousands at least: "0K", "999K", "1.23B".
  static std::string levelFormat(double value, LevelOptions options = {false, false, false});

  static std::string exponentFormat(double value, const ExponentFormatter& formatter);
  static std::string exponentFormat(double value);

  // Makes the format of a native text field explicit and its default. With the switch the field grows with its text, to
  // the sides that its alignment leaves free.
  static void fix(rt::TextField* field, bool adjust = false);

  // Of what the player typed.
  static std::string trim(std::string_view text, bool collapse = true);
};

}  // namespace core
