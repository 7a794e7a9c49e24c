#pragma once

#include <string>

#include "runtime/stage/Container.h"

namespace poker {

class LoaderAssets;

// A picture of the load screens that is as wide as wanted: its end, its middle stretched, and its end mirrored.
class LoaderScale3Image : public rt::Container {
  RT_CLASS(LoaderScale3Image, rt::Container)
 public:
  // The width is that of the middle.
  LoaderScale3Image(const LoaderAssets& assets, const std::string& end, const std::string& middle, double width);
  // The same, but as wide as that in all.
  static rt::Ref<LoaderScale3Image> ofWidth(const LoaderAssets& assets, const std::string& end,
                                            const std::string& middle, double width);
};

}  // namespace poker
