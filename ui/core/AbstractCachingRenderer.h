#pragma once

#include <cmath>

#include "ui/core/Layer.h"
#include "ui/core/Renderer.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

// A renderer that keeps what it drew: its vertices stay on the GPU. There is no limit to what it holds; the count it is
// made with is the room it begins with at most.
//
//   cache->setMatrixTransform(matrix, *ZeltoUI::instance->renderer());
//   Placed there(*cache);
//   cache->clearCache();
//   cache->startCaching();
//   cache->capture([&] { drawSubtree(); });
//   cache->stopCaching();
class AbstractCachingRenderer : public Renderer {
 public:
  explicit AbstractCachingRenderer(const Renderer& main, int maxQuadsCount = MAX_QUADS);
  ~AbstractCachingRenderer() override;

  // ---- Where it draws, in a `Placed` scope: moved by the matrix, then to where the other renderer draws now, within
  // that one's clip and within one more, which the matrix doesn't move.

  void setMatrixTransform(const rt::Matrix3D& matrix, const Renderer& around,
                          const std::optional<rt::Rectangle>& clip = {});
  const rt::Matrix3D& transform() const override { return baseTransform_; }

  // Whether it draws apart from what lies around it. Layers that are closed by then can't be reached: what belongs to
  // one is drawn where it stands.
  bool isApart = true;

  // ---- The capture

  bool isCached() const { return isCached_; }  // holds a finished capture that lacks nothing
  void clearCache();
  virtual void startCaching() {}
  void stopCaching() { isCached_ = isWhole_; }

  // Takes the place of the root's renderer while `draw` runs and draws what came. The former one is back on every way
  // out.
  template <class Draw>
  void capture(Draw&& draw) {
    RendererScope scope(*this);
    draw();
    renderBatch();
  }

  // Draws the finished capture again.
  virtual void drawFromCache() {}

  // ---- For those who draw into it

  Layer& openLayer(Layer& layer) override;
  void renderUnlayered(RenderQuad& quad) override;

 protected:
  void makeRoom(int quads) override { grow(quads); }
  void batchDrawn() override;
  void missed() override { isWhole_ = false; }

  // What can be seen through the clip, in the heights of the quads.
  struct Sight {
    double top = -INFINITY;
    double bottom = INFINITY;
  };
  Sight sight() const;

  bool isWhole_ = true;  // nothing is missing from the capture

 private:
  friend class Placed;
  class Guests;

  rt::Matrix3D baseTransform_;
  std::optional<rt::Rectangle> baseClip_;  // in pixels of the target
  std::vector<std::unique_ptr<Guests>> guests_;
  bool isCached_ = false;
};

// Has a caching renderer draw where it was placed, until it goes out of scope, whichever way that happens. Then the
// renderer around it draws where it did before, and the caching one has no clip or layer open.
class Placed {
 public:
  explicit Placed(AbstractCachingRenderer& renderer);
  ~Placed();
  Placed(const Placed&) = delete;
  Placed& operator=(const Placed&) = delete;

 private:
  AbstractCachingRenderer& renderer_;
  Renderer& around_;
};

}  // namespace ui
