#include "poker/mobile/shell/loading/BaseDecoration.h"

#include "poker/mobile/shell/loading/BackgroundsAssets.h"

namespace poker {

rt::Image* BaseDecoration::makeBitmap(const std::string& name) {
  return addChild(rt::make<rt::Image>(BackgroundsAssets::getBitmapData(name, density_), true));
}

}  // namespace poker
