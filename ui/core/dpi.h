#pragma once

#include <limits>

#include "runtime/Geometry.h"

namespace ui {

// Screen pixels to a layout unit (1, 1.5, 2, 3 or 4) and the screen's diagonal in inches. The app sets both before the
// root's `init`; until then they are no numbers. Nothing follows later changes.
inline double dpi = std::numeric_limits<double>::quiet_NaN();
inline double diagonal = std::numeric_limits<double>::quiet_NaN();

struct DensityDetector {
  // The scale that a screen of this size calls for, whichever way it is held.
  static double getDp(int width, int height);
  // The size, in pixels, for which the artwork of a density was drawn.
  struct Resolution {
    int w;
    int h;
  };
  static Resolution getReferenceResolution(double dp);
};

struct DiagonalDetector {
  // In inches.
  static double getDiagonal(unsigned width, unsigned height);
};

}  // namespace ui
