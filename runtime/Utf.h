#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8; lengths, positions and widths that the client counts in characters are UTF-16 units.
// Broken UTF-8 and unpaired surrogates read as U+FFFD.
namespace rt {

constexpr char32_t REPLACEMENT = 0xFFFD;

// The code point at a position, which moves on behind it.
char32_t nextCodePoint(std::string_view text, size_t& at) noexcept;
char32_t nextCodePoint(std::u16string_view text, size_t& at) noexcept;
void appendUtf8(std::string& text, char32_t codePoint);
void appendUtf16(std::u16string& text, char32_t codePoint);

std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);
size_t utf16Length(std::string_view text) noexcept;  // without converting
// Where a UTF-8 text's character after that many UTF-16 units begins; the end where it has no more.
size_t utf8Offset(std::string_view text, size_t units) noexcept;

std::string lowerCase(std::string_view text);
std::string upperCase(std::string_view text);

// Negative, 0 or positive, in the order of their UTF-16 units.
int compareUtf16(std::string_view a, std::string_view b) noexcept;

constexpr bool isHighSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xD800; }
constexpr bool isLowSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }

// The same text with what is broken replaced.
std::string validUtf8(std::string_view text);

}  // namespace rt
