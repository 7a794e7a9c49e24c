#include "core/encode/Base64.h"

#include "core/encode/AnyJSON.h"
#include "runtime/Utf.h"

namespace core {

namespace {

constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

int valueOf(char c) {
  if (c >= 'A' && c <= 'Z') return c - 'A';
  if (c >= 'a' && c <= 'z') return c - 'a' + 26;
  if (c >= '0' && c <= '9') return c - '0' + 52;
  return c == '+' ? 62 : c == '/' ? 63 : -1;
}

}  // namespace

std::string Base64::encode(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  uint32_t bits = 0;
  int count = 0;
  for (char byte : bytes) {
    bits = bits << 8 | static_cast<unsigned char>(byte);
    for (count += 8; count >= 6; count -= 6) text += ALPHABET[bits >> (count - 6) & 63];
  }
  if (count > 0) text += ALPHABET[bits << (6 - count) & 63];
  text.append((4 - text.size() % 4) % 4, '=');
  return text;
}

std::optional<std::string> Base64::decodeBytes(std::string_view text) {
  size_t end = text.find_last_not_of('=') + 1;
  if (end % 4 == 1 || text.size() - end > 2) return std::nullopt;
  std::string bytes;
  bytes.reserve(end * 3 / 4);
  uint32_t bits = 0;
  int count = 0;
  for (char c : text.substr(0, end)) {
    int value = valueOf(c);
    if (value < 0) return std::nullopt;
    bits = bits << 6 | static_cast<uint32_t>(value);
    count += 6;
    if (count >= 8) bytes += static_cast<char>(bits >> (count -= 8) & 255);
  }
  return bytes;
}

std::string Base64::decode(std::string_view text) {
  std::optional<std::string> bytes = decodeBytes(text);
  if (!bytes) throw SyntaxError("Base64: the text isn't valid");
  return rt::validUtf8(*bytes);
}

}  // namespace core
