#pragma once

#include <cstring>

namespace ui {

// Four colour multipliers. A node owns its own; the quads that it draws point at them, so a change shows at the next
// draw.
struct Color {
  double r = 1;
  double g = 1;
  double b = 1;
  double a = 1;

  static const Color WHITE;

  // Bit by bit, since every quad of a frame is asked.
  bool operator==(const Color& other) const noexcept { return std::memcmp(this, &other, sizeof(Color)) == 0; }
  // Exactly ones: leaves every pixel as it is.
  bool isWhite() const noexcept { return *this == WHITE; }
};

inline constexpr Color Color::WHITE{};

}  // namespace ui
