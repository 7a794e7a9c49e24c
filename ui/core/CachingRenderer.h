#pragma once

#include "ui/core/AbstractCachingRenderer.h"

namespace ui {

// Writes its draw calls down and makes them again without the subtree: nothing is walked and nothing uploaded. Texture,
// colour and shader constants are those of the moment.
class CachingRenderer : public AbstractCachingRenderer {
 public:
  explicit CachingRenderer(const Renderer& main, int maxQuadsCount = MAX_QUADS);

  void startCaching() override { calls_.clear(); }
  void drawFromCache() override;
  void drawnBeside() override { isWhole_ = false; }
  // Frees the buffers once the frame is over, since a layer may still draw from them.
  void dispose() override;

 private:
  void missed() override {}  // by then the texture may be there

  std::vector<DrawCall> calls_;
};

}  // namespace ui
