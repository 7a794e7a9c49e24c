#pragma once

#include <cstdint>
#include <string_view>

namespace poker {

// The steps of a new player from the first start to the first hands.
struct MobileFunnel {
  MobileFunnel() = delete;

  // Only the first one of a start counts.
  static void firstClick(std::string_view /*target*/) {}

  enum class Choice : uint8_t { Auto, Manual };
  static void authSelected(std::string_view /*provider*/, Choice /*who*/) {}
};

}  // namespace poker
