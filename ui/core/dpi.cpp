#include "ui/core/dpi.h"

#include <algorithm>
#include <cmath>

#include "runtime/window/GlPlatform.h"

namespace ui {

double DensityDetector::getDp(int width, int height) {
  struct Row {
    int longSide;
    int shortSide;
    double scale;
  };
  constexpr Row ROWS[] = {{1920, 1280, 4}, {1440, 960, 3}, {960, 640, 2}, {720, 480, 1.5}};
  for (const Row& row : ROWS) {
    if (std::max(width, height) >= row.longSide && std::min(width, height) >= row.shortSide) return row.scale;
  }
  return 1;
}

DensityDetector::Resolution DensityDetector::getReferenceResolution(double dp) {
  if (dp != 1.5 && dp != 2 && dp != 3 && dp != 4) dp = 1;
  return {static_cast<int>(480 * dp), static_cast<int>(320 * dp)};
}

double DiagonalDetector::getDiagonal(unsigned width, unsigned height) {
  constexpr double STANDARD_CLASS = 160;
  double pixels = std::floor(std::hypot(width, height));
  double dotsPerInch = rt::screenDotsPerInch();
  return pixels / (dotsPerInch > 1 ? dotsPerInch : STANDARD_CLASS);
}

}  // namespace ui
