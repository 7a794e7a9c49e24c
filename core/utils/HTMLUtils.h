#pragma once

#include <string>
#include <string_view>

namespace core {

struct HTMLUtils {
  // Markup characters as references. An "&amp;" that is there already isn't doubled; quotes stay.
  static std::string escape(std::string_view text);
  static std::string longIntToHTML(double number);  // "1 234 567"
  // Cuts each run of digits into groups of three, counted from its right end.
  static std::string groupDigits(std::string_view text, std::string_view delimiter);
};

}  // namespace core
