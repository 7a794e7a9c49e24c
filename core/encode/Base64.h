#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace core {

// Base64 in the standard alphabet, padded and without line breaks.
struct Base64 {
  static std::string encode(std::string_view bytes);
  // A text; its trailing "=" may be missing. Throws a `SyntaxError` for what is no Base64.
  static std::string decode(std::string_view text);
  // The same for any bytes; nothing for what is no Base64.
  static std::optional<std::string> decodeBytes(std::string_view text);
};

}  // namespace core
