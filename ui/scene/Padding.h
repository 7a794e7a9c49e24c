#pragma once

namespace ui {

struct Padding {
  double left = 0;
  double right = 0;
  double top = 0;
  double bottom = 0;
  bool operator==(const Padding&) const = default;
};

}  // namespace ui
