#pragma once

#include "runtime/stage/Painter.h"

namespace rt {

// Shows a picture.
class Image : public DisplayObject {
  RT_CLASS(Image, DisplayObject)
 public:
  explicit Image(Ref<Bitmap> bitmap = nullptr, bool smoothing = false)
      : texture_(std::move(bitmap)), smoothing_(smoothing) {}

  const Ref<Bitmap>& bitmap() const { return texture_.bitmap(); }
  void setBitmap(Ref<Bitmap> value);
  // Call this after drawing on the bitmap.
  void bitmapChanged();

  bool smoothing() const { return smoothing_; }
  void setSmoothing(bool value);

 protected:
  Rectangle ownBounds() const override;
  void drawOwn(Painter& painter) const override;

 private:
  Texture texture_;
  bool smoothing_;
};

}  // namespace rt
