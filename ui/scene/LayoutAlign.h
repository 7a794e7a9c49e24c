#pragma once

#include <cstdint>

namespace ui {

// Where a row or column puts its children: along the line where it doesn't fill the box, and across it.
enum class Align : uint8_t { Left, Center, Right, Top = Left, Middle = Center, Bottom = Right };

struct LayoutAlign {
  static constexpr Align HORIZONTAL_ALIGN_LEFT = Align::Left;
  static constexpr Align HORIZONTAL_ALIGN_CENTER = Align::Center;
  static constexpr Align HORIZONTAL_ALIGN_RIGHT = Align::Right;
  static constexpr Align VERTICAL_ALIGN_TOP = Align::Top;
  static constexpr Align VERTICAL_ALIGN_MIDDLE = Align::Middle;
  static constexpr Align VERTICAL_ALIGN_BOTTOM = Align::Bottom;
};

}  // namespace ui
