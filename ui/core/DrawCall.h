#pragma once

#include "ui/core/RenderQuad.h"

namespace ui {

// One draw as it was made, kept by caching renderers to make it again. Texture, shader and colour are read from where
// they lie at that moment.
struct DrawCall {
  RenderQuad* renderQuad;  // the first of the call
  const BlendMode3D* blendMode;
  const Color* color;
  int firstIndex;  // six to a quad
  int numTriangles;
  // Between these heights.
  float top;
  float bottom;
};

}  // namespace ui
