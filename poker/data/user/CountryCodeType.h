#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace poker {

// The countries, by their codes of two characters and by the numbers under which users' choices are stored.
struct CountryCodeType {
  CountryCodeType() = delete;

  static std::string toString(int32_t number);     // "RU"; empty for what is no number of a country
  static int32_t toNumber(std::string_view code);  // 0 for what is no code; so 0 also stands for no country
  static std::string getLocalizedName(std::string_view code);
};

}  // namespace poker
