#pragma once

#include <string>

namespace ui {

// Counts what a frame costs, with the worst frame of the last four seconds, for the debug overlay.
struct RenderStats {
  static constexpr int TIME_STORE_MAX_VALUES = 4 * 60;

  static inline int drwCnt = 0;      // draw calls of the present frame
  static inline int textureCnt = 0;  // texture bindings
  static inline int outVert = 0;     // set by whoever wants a number shown

  static void reset();  // at the end of each frame
  static std::string getText();
};

}  // namespace ui
