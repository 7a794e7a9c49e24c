#pragma once

#include <string>
#include <string_view>

namespace poker {

struct TrimUtil {
  TrimUtil() = delete;

  // Excludes no-break spaces.
  static constexpr std::string_view WHITESPACE = " \t\r\n\f";
  static constexpr bool isWhitespace(char character) { return WHITESPACE.find(character) != std::string_view::npos; }

  static std::string trim(std::string_view text) {
    const size_t start = text.find_first_not_of(WHITESPACE);
    if (start == std::string_view::npos) return {};
    return std::string(text.substr(start, text.find_last_not_of(WHITESPACE) - start + 1));
  }
};

}  // namespace poker
