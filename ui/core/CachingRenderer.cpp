#include "ui/core/CachingRenderer.h"

#include "runtime/Loop.h"
#include "ui/core/DrawState.h"

namespace ui {

CachingRenderer::CachingRenderer(const Renderer& main, int maxQuadsCount)
    : AbstractCachingRenderer(main, maxQuadsCount) {
  log_ = &calls_;
}

void CachingRenderer::drawFromCache() {
  if (calls_.empty() || disposed() || context3D()->isDisposed()) return;
  bindBuffers();
  DrawState state(*this);
  const Sight seen = sight();
  for (const DrawCall& call : calls_) {
    if (call.bottom < seen.top || call.top > seen.bottom) continue;
    RenderQuad& quad = *call.renderQuad;
    if (!quad.atlasTexture()) continue;
    DrawState::Source source{quad, quad.atlasTexture(), call.blendMode, call.color};
    if (!state.fits(source)) state.apply(source);
    if (state.canDraw()) drawQuads(call.firstIndex / 6, call.numTriangles / 2);
  }
}

void CachingRenderer::dispose() {
  rt::Loop::get().defer([self = rt::Ref<CachingRenderer>(this)] {
    self->calls_.clear();
    self->Renderer::dispose();
  });
}

}  // namespace ui
