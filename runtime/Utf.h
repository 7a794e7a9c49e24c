#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8. Lengths, positions and limits that count characters count UTF-16 units: convert, work on the units
// and convert back.
//
// What is no valid text (broken UTF-8, a surrogate alone) becomes U+FFFD, so that no conversion fails.
namespace rt {

std::u16string toUtf16(std::string_view utf8);
std::string toUtf8(std::u16string_view utf16);

// The number of UTF-16 units, without converting.
size_t utf16Length(std::string_view utf8) noexcept;

constexpr bool isHighSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xD800; }
constexpr bool isLowSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }

}  // namespace rt
