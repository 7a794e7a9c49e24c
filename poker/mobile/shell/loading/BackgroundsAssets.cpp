#include "poker/mobile/shell/loading/BackgroundsAssets.h"

#include <span>
#include <stdexcept>

#include "runtime/Number.h"
#include "runtime/files/File.h"
#include "runtime/picture/Picture.h"

namespace poker {

rt::Ref<rt::Bitmap> BackgroundsAssets::getBitmapData(const std::string& name, double density) {
  const std::string dp = rt::numberText(density);
  const auto file = rt::File::package().resolve("loader/" + dp + "x/backgrounds/" + name + ".png").read();
  if (!file) throw std::runtime_error("hasn't top asset for dp " + dp);
  return rt::Picture::decode(std::span(reinterpret_cast<const uint8_t*>(file->data()), file->size()));
}

}  // namespace poker
