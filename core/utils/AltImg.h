#pragma once

#include <functional>

#include "runtime/Bitmap.h"
#include "runtime/stage/Stage.h"

namespace core {

// A still picture for the page that hosts the game, which shows it where the game itself would cover a dialog of the
// page. The page asks for it by "altImg" and gets a small, soft JPEG as Base64, or null.
class AltImg : public rt::Object {
  RT_CLASS(AltImg, rt::Object)
 public:
  static void init(rt::Stage* stage);  // the page can ask as soon as the stage has a size
  static void deinit();

  static constexpr double SCALE_FACTOR = 0.6;
  static constexpr const char* EXT_METHOD = "altImg";

  // Draws beneath the stage, on which the GPU's pictures are missing.
  static inline std::function<void(rt::Bitmap& picture, const rt::Matrix& scale)> onBeforeDraw;

 private:
  void start();
  void renewBitmap();  // where the stage has another size now
  rt::Value snapshot();

  rt::Weak<rt::Stage> stage_;
  rt::Ref<rt::Bitmap> bitmapData_;
};

}  // namespace core
