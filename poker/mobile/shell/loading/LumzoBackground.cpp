#include "poker/mobile/shell/loading/LumzoBackground.h"

#include "poker/mobile/shell/loading/BackgroundsAssets.h"
#include "runtime/stage/Shape.h"

namespace poker {

void LumzoBackground::render(int width, int height) {
  const auto pattern = rt::make<rt::Shape>();
  pattern->tile({0, 0, static_cast<double>(width), static_cast<double>(height)},
                BackgroundsAssets::getBitmapData("asset_loading_tile", density()), true);
  addChild(pattern);

  rt::Image* light = makeBitmap("asset_loading_tileMulti");
  light->setWidth(width);
  light->setHeight(height);
  light->setBlendMode(rt::Blend::Multiply);

  logo_ = makeBitmap("asset_loading_mainLogo");
  logo_->move(static_cast<int>((width - logo_->width()) / 2),
              static_cast<int>((height - logo_->height()) / 2 - LOGO_ABOVE_MIDDLE * density()));
}

}  // namespace poker
