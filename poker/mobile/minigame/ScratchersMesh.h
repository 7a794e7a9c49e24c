#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "runtime/Geometry.h"

namespace poker {

// What has been scratched off a cover: a mesh of 40 by 30 small cells, whose inner corners lie a little beside their
// places. Each corner exists twice, seen and unseen; scratching only exchanges one for the other in the list of
// triangles. A triangle with both kinds fades across, which makes the edge soft and ragged.
//
// All places are parts of the cover, from 0 to 1.
class ScratchersMesh {
 public:
  static constexpr int gridSizeX = 40;
  static constexpr int gridSizeY = 30;
  static constexpr int border = (gridSizeX + 1) * (gridSizeY + 1);  // the first unseen corner
  static constexpr double randomDeviation = 0.6;                    // of a cell

  ScratchersMesh();

  // Clears a stroke with a round brush; its radius is a part of the cover's height. The end itself isn't cleared: the
  // next stroke begins there. Gives the number of entries that changed.
  int clearTrack(double x1, double y1, double x2, double y2, double radius);
  // Of a part of the cover, from 0 to 100.
  double calcScratchedPercentage(double left, double top, double right, double bottom) const;
  void reset();

  double ratio = 1;  // of the cover's width to its height

  static constexpr int ENTRIES = gridSizeX * gridSizeY * 6;
  const std::vector<rt::Point>& corners() const { return corners_; }  // without the unseen ones
  const std::vector<uint16_t>& indices() const { return indices_; }
  uint32_t version() const { return version_; }  // moves on with the triangles

 private:
  int clearCorner(int i, int j);

  std::vector<rt::Point> corners_;
  std::vector<uint16_t> indices_;
  uint32_t version_ = 1;
};

}  // namespace poker
