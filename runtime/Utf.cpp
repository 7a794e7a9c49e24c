#include "runtime/Utf.h"

#include <cstdint>

namespace rt {

namespace {

constexpr char32_t REPLACEMENT = 0xFFFD;

// Reads the code point at `i` and moves `i` behind it; a byte that begins none counts as one replacement.
char32_t next(std::string_view text, size_t& i) noexcept {
  const uint8_t lead = static_cast<uint8_t>(text[i++]);
  if (lead < 0x80) return lead;
  const size_t more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
  if (lead < 0xC2 || lead > 0xF4 || i + more > text.size()) return REPLACEMENT;
  char32_t code = lead & (0x3F >> more);
  for (size_t k = 0; k < more; ++k) {
    const uint8_t byte = static_cast<uint8_t>(text[i + k]);
    if ((byte & 0xC0) != 0x80) return REPLACEMENT;
    code = code << 6 | (byte & 0x3F);
  }
  const bool valid = more == 1 || (more == 2 && code >= 0x800 && (code & 0xF800) != 0xD800) ||
                     (more == 3 && code >= 0x10000 && code <= 0x10FFFF);
  if (!valid) return REPLACEMENT;
  i += more;
  return code;
}

}  // namespace

std::u16string toUtf16(std::string_view utf8) {
  std::u16string result;
  result.reserve(utf8.size());
  for (size_t i = 0; i < utf8.size();) {
    const char32_t code = next(utf8, i);
    if (code < 0x10000) {
      result += static_cast<char16_t>(code);
    } else {
      result += static_cast<char16_t>(0xD7C0 + (code >> 10));
      result += static_cast<char16_t>(0xDC00 | (code & 0x3FF));
    }
  }
  return result;
}

std::string toUtf8(std::u16string_view utf16) {
  std::string result;
  result.reserve(utf16.size());
  for (size_t i = 0; i < utf16.size(); ++i) {
    char32_t code = utf16[i];
    if (isHighSurrogate(utf16[i]) && i + 1 < utf16.size() && isLowSurrogate(utf16[i + 1])) {
      code = 0x10000 + ((code & 0x3FF) << 10) + (utf16[++i] & 0x3FF);
    } else if ((code & 0xF800) == 0xD800) {
      code = REPLACEMENT;
    }
    if (code < 0x80) {
      result += static_cast<char>(code);
      continue;
    }
    const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    result += static_cast<char>((0xFF00 >> (more + 1) & 0xFF) | code >> (6 * more));
    for (int k = more - 1; k >= 0; --k) result += static_cast<char>(0x80 | (code >> (6 * k) & 0x3F));
  }
  return result;
}

size_t utf16Length(std::string_view utf8) noexcept {
  size_t length = 0;
  for (size_t i = 0; i < utf8.size();) length += next(utf8, i) < 0x10000 ? 1 : 2;
  return length;
}

}  // namespace rt
