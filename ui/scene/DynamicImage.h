#pragma once

#include "runtime/Bitmap.h"
#include "ui/scene/Image.h"

namespace ui {

// Shows a picture that was made at run time. The picture stays in memory, so that it comes back after a lost context.
class DynamicImage : public Image {
  RT_CLASS(DynamicImage, Image)
 public:
  void setBitmapData(const rt::Ref<rt::Bitmap>& bitmap);
  void dispose() override;

 protected:
  // Uploads the picture again after it was drawn on.
  void updateTexture();

 private:
  static constexpr int LOOP_ESCAPE = 3;  // failed uploads in a row, after which one is given up
  void build();
  void freeTexture();

  rt::Ref<rt::Bitmap> bitmap_;
  int loopProtect_ = 0;
};

}  // namespace ui
