#pragma once

#include <array>
#include <string>

#include "runtime/stage/Container.h"

namespace poker {

class LoaderAssets;

// A frame of the load screens that is as wide as wanted and as high as its pieces: the left column, the middle one
// stretched, and the left one mirrored.
class LoaderScale9Image : public rt::Container {
  RT_CLASS(LoaderScale9Image, rt::Container)
 public:
  using Column = std::array<std::string, 3>;  // from the top
  LoaderScale9Image(const LoaderAssets& assets, const Column& left, const Column& center, double width);
};

}  // namespace poker
