#pragma once

#include <string>
#include <string_view>

namespace poker {

// What players write holds no markup of ours. References such as "&amp;" stay.
inline std::string withoutMarkup(std::string_view line) {
  std::string safe;
  for (const char c : line) {
    if (c == '<') {
      safe += "&lt;";
    } else if (c == '>') {
      safe += "&gt;";
    } else {
      safe += c;
    }
  }
  return safe;
}

}  // namespace poker
