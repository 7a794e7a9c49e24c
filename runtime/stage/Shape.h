#pragma once

#include "runtime/stage/Painter.h"

namespace rt {

// Filled areas, drawn in the order in which they were added. They take touches also where they are transparent, unless
// they are hidden.
class Shape : public DisplayObject {
  RT_CLASS(Shape, DisplayObject)
 public:
  // Colours are 0xAARRGGBB. The corners are quarters of a circle of that radius.
  Shape& rectangle(const Rectangle& area, uint32_t color, double cornerRadius = 0);
  // Repeats the picture from the area's top left corner on.
  Shape& tile(const Rectangle& area, const Ref<Bitmap>& picture, bool smoothing = false);
  void clear();

 protected:
  Rectangle ownBounds() const override;
  void drawOwn(Painter& painter) const override;

 private:
  struct Fill {
    Rectangle area;
    uint32_t color = 0;
    double cornerRadius = 0;
    Texture picture;
    bool smoothing = false;
  };
  std::vector<Fill> fills_;
};

}  // namespace rt
