#pragma once

namespace core {

// Whether the game wants the mouse wheel for itself. The page that hosts it sends each turn anyway (`JSMouseWheel`), so
// there is nothing to wait for.
struct MouseWheel {
  MouseWheel() = delete;

  static void init();
  static constexpr const char* READY = "MouseWheelReady";  // on `Social()`
  static constexpr bool ready = true;

  static void capture() { captured_ = true; }
  static void release() { captured_ = false; }
  static bool captured() { return captured_; }

 private:
  static inline bool captured_ = false;
};

}  // namespace core
