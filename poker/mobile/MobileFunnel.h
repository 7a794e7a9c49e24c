#pragma once

#include <string_view>

namespace poker {

// The steps of a new player from the first start to the first hands.
struct MobileFunnel {
  MobileFunnel() = delete;

  // Only the first one of a start counts.
  static void firstClick(std::string_view /*target*/) {}
};

}  // namespace poker
