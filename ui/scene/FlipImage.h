#pragma once

#include "ui/scene/Image.h"

namespace ui {

// Draws its picture scaled about the centre of its box: a scale between -1 and 1 squeezes it toward the centre line, as
// if it were turning over.
class FlipImage : public Image {
  RT_CLASS(FlipImage, Image)
 public:
  using Image::Image;
  void validateImagePos() override;
};

}  // namespace ui
