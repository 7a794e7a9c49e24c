#pragma once

#include "ui/scene/TiledImage.h"

namespace poker {

// The thin lines of panels, popups and lists.
class HorizontalDiv : public ui::TiledImage {
  RT_CLASS(HorizontalDiv, TiledImage)
 public:
  HorizontalDiv();
};

class VerticalDiv : public ui::TiledImage {
  RT_CLASS(VerticalDiv, TiledImage)
 public:
  VerticalDiv();
};

}  // namespace poker
