#include "ui/core/AbstractCachingRenderer.h"

namespace ui {

void AbstractCachingRenderer::clearCache() {
  isCached_ = false;
  clearCounters();
}

// What was drawn stays; the next flush goes on behind it.
void AbstractCachingRenderer::batchDrawn() {
  int written = addedQuadCount_;
  clearCounters();
  startQuad_ = addedQuadCount_ = written;
}

void AbstractCachingRenderer::setMatrixTransform(const rt::Matrix3D& matrix, const rt::Matrix3D& around) {
  baseTransform_ = matrix;
  baseTransform_.append(around);
  uploadTransform(baseTransform_);
}

void AbstractCachingRenderer::clearTransform() {
  baseTransform_ = matrixTransform();
  restoreProjection();
  setScissorRectangleContext({});
}

TransformScope::~TransformScope() {
  moving_.closeAll();
  moving_.clearTransform();
  around_.restoreProjection();
}

}  // namespace ui
