#pragma once

#include <cstdint>

namespace poker {

// In the scrolling columns of help, agreement and settings all texts are drawn after all grounds.
struct HelpScreenLayer {
  HelpScreenLayer() = delete;

  static constexpr int32_t BACKGROUND = 0;
  static constexpr int32_t TEXT = 20;
  static constexpr int32_t OVERLAY = 25;
};

}  // namespace poker
