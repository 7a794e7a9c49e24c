#include "poker/mobile/shell/loading/LoaderScale9Image.h"

#include "poker/mobile/shell/loading/LoaderAssets.h"

namespace poker {

LoaderScale9Image::LoaderScale9Image(const LoaderAssets& assets, const Column& left, const Column& center,
                                     double width) {
  double y = 0;
  for (size_t row = 0; row < left.size(); ++row) {
    rt::Image* begin = addChild(assets.getBitmap(left[row]));
    rt::Image* between = addChild(assets.getBitmap(center[row]));
    rt::Image* end = addChild(assets.getBitmap(left[row]));
    begin->setY(y);
    between->move(begin->width(), y);
    between->setWidth(width - 2 * begin->width());
    end->setScaleX(-1);
    end->move(width, y);
    y += begin->height();
  }
}

}  // namespace poker
