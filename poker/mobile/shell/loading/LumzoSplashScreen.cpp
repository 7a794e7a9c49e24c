#include "poker/mobile/shell/loading/LumzoSplashScreen.h"

#include <cmath>

#include "runtime/stage/Shape.h"

namespace poker {

void LumzoSplashScreen::render(int width, int height) {
  const auto cover = rt::make<rt::Shape>();
  cover->rectangle({0, 0, static_cast<double>(width), static_cast<double>(height)}, 0xFF7B519D);
  addChild(cover);
  rt::Image* logo = makeBitmap("asset_splash_mainLogo");
  logo->move(std::ceil((width - logo->width()) / 2), std::ceil((height - logo->height()) / 2));
}

}  // namespace poker
