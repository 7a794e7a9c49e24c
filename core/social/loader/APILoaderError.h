#pragma once

#include <string>

namespace social {

// What a network answered in place of a result.
struct APILoaderError {
  int code = 0;
  std::string message;
  std::string data;

  std::string toString() const {
    auto orNull = [](const std::string& text) { return text.empty() ? "null" : text; };
    return "[APILoaderError]: CODE=" + std::to_string(code) + " MSG=" + orNull(message) + " DATA=" + orNull(data);
  }
};

}  // namespace social
