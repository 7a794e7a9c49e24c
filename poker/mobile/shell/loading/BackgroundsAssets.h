#pragma once

#include <string>

#include "runtime/Bitmap.h"

namespace poker {

// The pictures of the load screen that must be there in the first frame, before anything is loaded.
struct BackgroundsAssets {
  BackgroundsAssets() = delete;

  // A new one each time. Throws where the density has no such picture.
  static rt::Ref<rt::Bitmap> getBitmapData(const std::string& name, double density);
};

}  // namespace poker
