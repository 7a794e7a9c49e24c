#include "ui/scene/FlipImage.h"

#include <algorithm>

namespace ui {

void FlipImage::validateImagePos() {
  Image::validateImagePos();
  auto squeeze = [](int32_t& from, int32_t& to, double scale) {
    const double near = std::min(from, to);
    const double far = std::max(from, to);
    from = static_cast<int32_t>((near * (1 + scale) + far * (1 - scale)) / 2);
    to = static_cast<int32_t>((near * (1 - scale) + far * (1 + scale)) / 2);
  };
  RenderQuad& quad = renderQuad();
  squeeze(quad.x1, quad.x2, scaleX());
  squeeze(quad.y1, quad.y2, scaleY());
}

}  // namespace ui
