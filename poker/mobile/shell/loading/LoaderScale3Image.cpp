#include "poker/mobile/shell/loading/LoaderScale3Image.h"

#include "poker/mobile/shell/loading/LoaderAssets.h"

namespace poker {

LoaderScale3Image::LoaderScale3Image(const LoaderAssets& assets, const std::string& end, const std::string& middle,
                                     double width) {
  const rt::Image* left = addChild(assets.getBitmap(end));
  const double endWidth = left->width();
  rt::Image* between = addChild(assets.getBitmap(middle));
  between->setX(endWidth);
  between->setWidth(width);
  rt::Image* right = addChild(assets.getBitmap(end));
  right->setScaleX(-1);
  right->setX(2 * endWidth + width);
}

rt::Ref<LoaderScale3Image> LoaderScale3Image::ofWidth(const LoaderAssets& assets, const std::string& end,
                                                      const std::string& middle, double width) {
  return rt::make<LoaderScale3Image>(assets, end, middle, width - 2 * assets.getBitmapData(end)->width());
}

}  // namespace poker
