#pragma once

#include <string>

namespace poker {

struct NumberUtils {
  NumberUtils() = delete;

  // "999", "1K", "2M", "1000T": whole thousands of a number that reaches the threshold.
  static std::string shorten(double value, double threshold = 1000);
};

}  // namespace poker
