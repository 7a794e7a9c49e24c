#include "poker/mobile/shell/loading/LumzoForeground.h"

namespace poker {

void LumzoForeground::render(int width, int height) {
  makeBitmap("asset_loading_chipLeft1")->move(0.03 * width, 0.3 * height);
  makeBitmap("asset_loading_chipLeft2")->move(0.21 * width, 0.25 * height);
  makeBitmap("asset_loading_chipRight1")->move(0.7 * width, 0.4 * height);
  makeBitmap("asset_loading_chipRight2")->move(0.8 * width, -18 * density());
  rt::Image* last = makeBitmap("asset_loading_chipRight3");
  last->move(width - last->width() + 19 * density(), 0.54 * height);
}

}  // namespace poker
