#pragma once

#include "ui/core/Renderer.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

// A renderer that keeps what it drew: its vertices stay on the GPU. There is no limit to what it holds; the count it is
// made with is the room it begins with at most.
//
//   cache->clearCache();
//   cache->startCaching();
//   cache->capture([&] { drawSubtree(); });
//   cache->stopCaching();
class AbstractCachingRenderer : public Renderer {
 public:
  explicit AbstractCachingRenderer(const Renderer& main, int maxQuadsCount = MAX_QUADS)
      : Renderer(main, maxQuadsCount), baseTransform_(main.matrixTransform()) {}

  bool isCached() const { return isCached_; }  // holds a finished capture
  void clearCache();
  virtual void startCaching() {}
  void stopCaching() { isCached_ = true; }

  // Takes the place of the root's renderer while `draw` runs and draws what came. The former one is back on every way
  // out.
  template <class Draw>
  void capture(Draw&& draw) {
    RendererScope scope(*this);
    draw();
    renderBatch();
  }

  // Moves all that is drawn from now on; the projection follows, or the transform of the renderer around this one.
  void setMatrixTransform(const rt::Matrix3D& matrix) { setMatrixTransform(matrix, matrixTransform()); }
  void setMatrixTransform(const rt::Matrix3D& matrix, const rt::Matrix3D& around);
  const rt::Matrix3D& baseTransform() const { return baseTransform_; }
  const rt::Matrix3D& transform() const override { return baseTransform_; }
  // Back to the plain projection, without a scissor.
  void clearTransform();

  // Draws the finished capture again.
  virtual void drawFromCache() {}

 protected:
  void makeRoom(int quads) override { grow(quads); }
  void batchDrawn() override;

 private:
  friend class TransformScope;

  rt::Matrix3D baseTransform_;
  bool isCached_ = false;
};

// Lets a caching renderer move what it draws until it goes out of scope, whichever way that happens. Then the renderer
// around it draws where it did before, and the caching one has no clip or layer open.
class TransformScope {
 public:
  explicit TransformScope(AbstractCachingRenderer& moving) : moving_(moving), around_(*ZeltoUI::instance->renderer()) {}
  ~TransformScope();
  TransformScope(const TransformScope&) = delete;
  TransformScope& operator=(const TransformScope&) = delete;

 private:
  AbstractCachingRenderer& moving_;
  Renderer& around_;
};

}  // namespace ui
