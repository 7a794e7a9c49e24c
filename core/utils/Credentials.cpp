#include "core/utils/Credentials.h"

#include <cctype>
#include <string_view>

namespace core {

namespace {

constexpr std::string_view MASK = "***";
constexpr std::string_view NAMES[] = {"AUTH", "access_token", "connectAuth", "reconnectKey"};

// Frames with a secret word: the words before it.
struct Frame {
  std::string_view begin;
  int words;
};
constexpr Frame FRAMES[] = {{"SYN QUE ", 1}, {"ACK ", 0}, {"RSY ", 0}};

int hex(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  c = static_cast<char>(c | 0x20);
  return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

// A character as it stands or escaped for an address, once ("%22") or over and over ("%252522").
struct Mark {
  char character;
  size_t length;
};
Mark markAt(std::string_view text, size_t at) {
  if (text[at] != '%') return {text[at], 1};
  size_t digits = at + 1;
  while (text.substr(digits, 2) == "25") digits += 2;
  if (digits + 1 >= text.size()) return {text[at], 1};
  int high = hex(text[digits]);
  int low = hex(text[digits + 1]);
  if (high < 0 || low < 0) return {text[at], 1};
  return {static_cast<char>(high * 16 + low), digits + 2 - at};
}

bool isIn(char c, std::string_view set) { return set.find(c) != std::string_view::npos; }

// The value behind a name, as a place and a length; a length of 0 where none follows.
struct Span {
  size_t at;
  size_t length;
};
Span valueBehind(std::string_view text, size_t at) {
  size_t assigned = 0;  // the length of the sign between name and value: what ends the value is escaped no deeper
  char quote = 0;
  size_t slashes = 0;  // before the quote that opens the value: as many stand before the one that ends it
  size_t run = 0;
  while (at < text.size()) {
    auto [c, length] = markAt(text, at);
    if (!isIn(c, " \t\\\"'=:>[")) break;
    if (isIn(c, "=:>")) assigned = length;
    run = c == '\\' ? run + 1 : run;
    if (assigned > 0 && (c == '"' || c == '\'')) {
      quote = c;
      slashes = run;
      at += length;
      break;
    }
    if (c != '\\') run = 0;
    at += length;
  }
  if (assigned == 0) return {at, 0};
  size_t end = at;
  for (run = 0; end < text.size();) {
    auto [c, length] = markAt(text, end);
    if (c == '\n') break;
    // In a value of its own, a backslash and a quote each have more slashes before them than the ending quote.
    if (quote && c == quote && run % (2 * slashes + 2) == slashes) return {at, end - slashes * length - at};
    if (!quote && length <= assigned && isIn(c, " \t\r&,;}])<\"'\\")) break;
    run = c == '\\' ? run + 1 : 0;
    end += length;
  }
  return {at, end - at};
}

Span wordBehind(std::string_view text, size_t at, int words) {
  for (; words > 0; --words) {
    at = text.find(' ', at);
    if (at == std::string_view::npos) return {text.size(), 0};
    ++at;
  }
  size_t end = text.find_first_of(" \n", at);
  return {at, (end == std::string_view::npos ? text.size() : end) - at};
}

Span secretAt(std::string_view text, size_t at) {
  std::string_view rest = text.substr(at);
  for (std::string_view name : NAMES) {
    if (rest.starts_with(name)) return valueBehind(text, at + name.size());
  }
  if (at > 0 && std::isalnum(static_cast<unsigned char>(text[at - 1]))) return {at, 0};
  for (const Frame& frame : FRAMES) {
    if (rest.starts_with(frame.begin)) return wordBehind(text, at + frame.begin.size(), frame.words);
  }
  return {at, 0};
}

}  // namespace

void maskCredentials(std::string& text) {
  for (size_t at = 0; at + 4 < text.size(); ++at) {
    // The first two letters rule out nearly every place.
    char a = text[at];
    char b = text[at + 1];
    bool isCandidate = (a == 'A' && (b == 'U' || b == 'C')) || (a == 'a' && b == 'c') || (a == 'c' && b == 'o') ||
                       (a == 'r' && b == 'e') || (a == 'S' && b == 'Y') || (a == 'R' && b == 'S');
    if (!isCandidate) continue;
    Span secret = secretAt(text, at);
    if (secret.length == 0) continue;
    text.replace(secret.at, secret.length, MASK);
    at = secret.at + MASK.size() - 1;
  }
}

}  // namespace core
