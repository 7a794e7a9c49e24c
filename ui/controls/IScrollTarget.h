#pragma once

#include <cstdint>

namespace ui {

// What an inertial scroller moves. Positions are stage pixels from the start of the content; a target takes those
// outside its range too, while it is stretched.
class IScrollTarget {
 public:
  virtual ~IScrollTarget() = default;

  virtual int32_t scrollPosition() const = 0;
  virtual void setScrollPosition(int32_t position) = 0;
  virtual int32_t maxScrollPosition() const = 0;         // at rest
  virtual int32_t maxContentScrollPosition() const = 0;  // that counts as inside the range

  virtual void showScrollBar() = 0;
  virtual void hideScrollBar(bool immediately = false) = 0;  // else after the bar's delay
};

}  // namespace ui
