#pragma once

namespace ui {

// Can be brought back to its initial state; pools do so before they hand an object out again.
class IResetable {
 public:
  virtual ~IResetable() = default;
  virtual void reset() = 0;
};

}  // namespace ui
