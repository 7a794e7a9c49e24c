#include "poker/data/common/ImageSizeType.h"

#include "core/utils/Platform.h"

namespace poker {

std::string ImageSizeType::getPostfix(int32_t size) {
  bool isMobile = core::Platform::mobile();
  if (size == SMALL) return isMobile ? "_1" : "_small";
  if (size == BIG) return isMobile ? "_2" : "_big";
  return {};
}

}  // namespace poker
