#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// The one set of rules by which numbers, texts and whole numbers become one another.
namespace rt {

// Cuts toward zero and wraps at 32 bits; what is no finite number gives 0.
int32_t toInt32(double number) noexcept;
inline uint32_t toUint32(double number) noexcept { return static_cast<uint32_t>(toInt32(number)); }

// The shortest text that reads back as the same number: "5", "0.1", "100000", "1e+21", "1e-7", "NaN", "Infinity".
std::string numberText(double number);

// White space around the number and hexadecimal "0x" texts are understood, an empty text is 0, all else is NaN.
double textNumber(std::string_view text) noexcept;

}  // namespace rt
