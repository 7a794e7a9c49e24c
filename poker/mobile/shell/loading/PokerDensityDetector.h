#pragma once

#include <limits>

namespace poker {

// Pixels to a unit of the load screens, whose pictures have densities of their own: 1, 1.5, 2, 3 or 4. Start-up sets it
// before the first of them is made.
inline double dpiNative = std::numeric_limits<double>::quiet_NaN();

// A length of the load screens in whole pixels.
inline int nativePixels(double dp) { return static_cast<int>(dp * dpiNative); }

// Chooses the pictures for a screen among the densities that the package holds, and how far they are stretched. Sizes
// are pixels, the longer side first.
struct PokerDensityDetector {
  PokerDensityDetector() = delete;

  // Of the game's textures. Throws for a package without any.
  static double getDp(int width, int height);
  // By which the screen's size is divided to give that of the stage.
  static double getScale(int width, int height, double dp);

  // Of the load screens, and by which they are enlarged.
  static double getNativeDp(int width, int height);
  static double getNativeScale(int width, int height, double nativeDp);
};

}  // namespace poker
