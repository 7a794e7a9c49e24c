#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/gpu/GpuDevice.h"
#include "ui/core/DrawCall.h"
#include "ui/core/RenderQuad.h"

namespace ui {

class DrawState;
class Layer;

// Turns the quads of a frame into few draw calls: neighbours that share texture, blend mode, colour, program and clip
// are drawn together.
//
// A renderer lives as long as its GPU context; the root makes a new one for each. All coordinates are stage pixels, y
// downwards. Whoever draws on the context directly calls `renderBatch` first and `restoreProjection` afterwards.
class Renderer : public rt::Object {
 public:
  static constexpr int MAX_QUADS = 4096;

  // The scales map stage pixels to clip space: 2 / width and -2 / height of the stage. A count that isn't positive
  // stands for the default.
  Renderer(rt::Ref<rt::GpuDevice> context3D, double scaleX, double scaleY, int maxQuadsCount = MAX_QUADS);
  ~Renderer() override;
  virtual void dispose();  // frees the buffers
  bool disposed() const { return disposed_; }

  // ---- The frame

  void begin();  // clears the target to the background
  void end();    // draws what is pending and presents
  float backgroundR = 0;
  float backgroundG = 0;
  float backgroundB = 0;

  // ---- Quads

  // Adds the quad to the pending batch, or to the open layer.
  void render(RenderQuad& quad);
  // Draws what is pending.
  void renderBatch();

  // The pending quads as a picture of the whole stage, on a quad that owns it. Whoever then shows that quad each frame
  // in place of the batch pays one draw for all that lies behind.
  std::unique_ptr<RenderQuad> renderLastBatchToTexture();
  void renderTextureInsteadOfBatch(RenderQuad& quad);

  // ---- Layers (`ui/core/LayerManager.h`)

  void startLayer(int number) { curLayer_ = number; }
  void finishLayer(int /*number*/) { curLayer_ = NO_LAYER; }
  int curLayer() const { return curLayer_; }  // the open one, or `NO_LAYER`
  int renderLayer = -1;                       // the one that is being drawn
  // What is open now: the layer and the clips. Whoever breaks off leaves more, which `closeTo` takes back.
  struct Open {
    int layer;
    size_t clips;
  };
  Open open() const { return {curLayer_, scissors_.size()}; }
  void closeTo(const Open& former);
  // Where quads for that layer are collected while this renderer draws.
  virtual Layer& openLayer(Layer& layer) { return layer; }
  // A quad whose layer nobody has defined: it isn't drawn.
  virtual void renderUnlayered(RenderQuad& /*quad*/) {}

  // ---- Clips, where the quads are: they move with whatever moves the renderer's quads. Each is cut by the one below
  // it; "none" switches clipping off for what follows.

  void setScissorRectangle(const std::optional<rt::Rectangle>& area);
  bool revertScissorRectangle();  // false when there was nothing to take back
  // The clip in force, cut by one more, in pixels of the target.
  std::optional<rt::Rectangle> clip(const rt::Rectangle* further = nullptr) const;

  // ---- For those who draw on the context themselves

  const rt::Ref<rt::GpuDevice>& context3D() const { return context_; }
  const rt::Matrix3D& matrixTransform() const { return projection_; }
  // From stage pixels to clip space, as this renderer draws now.
  virtual const rt::Matrix3D& transform() const { return projection_; }
  void restoreProjection();
  // Somebody draws without the renderer's quads: a caching one can't repeat that.
  virtual void drawnBeside() {}
  double scaleX() const { return scaleX_; }
  double scaleY() const { return scaleY_; }

 protected:
  // A renderer beside the main one: on the same context, with buffers of its own that grow with their content.
  Renderer(const Renderer& main, int maxQuadsCount);

  void startClip(const std::optional<rt::Rectangle>& pixels);
  void applyScissor(const rt::Rectangle* further = nullptr) { setScissorRectangleContext(clip(further)); }
  static rt::Point targetSize();

  // Called when further quads don't fit.
  virtual void makeRoom(int quads);
  // Called when the pending quads were drawn.
  virtual void batchDrawn() { clearCounters(); }
  void clearCounters();
  void grow(int quads);

  void bindBuffers(int page = 0);
  void drawQuads(int first, int count);
  void uploadTransform(const rt::Matrix3D& matrix);
  // A quad wasn't drawn, since its texture or program isn't there yet.
  virtual void missed() {}

  std::vector<DrawCall>* log_ = nullptr;  // where draws are written down
  int addedQuadCount_ = 0;                // written
  int startQuad_ = 0;                     // the first that isn't drawn yet
  int room_;                              // quads are added below it

 private:
  friend class DrawState;

  // Neighbours that share all they point to: one comparison serves for all of them when the batch is drawn.
  struct Run {
    RenderQuad* quad = nullptr;  // the first
    AtlasTexture* atlas = nullptr;
    const BlendMode3D* blendMode = nullptr;
    const Color* color = nullptr;  // none for a quad with a program or a clip of its own, which shares with nobody
    int quads = 0;
  };

  void assemble() override;
  void renderSpecial(RenderQuad& quad);
  void add(RenderQuad& quad, const Color* color, int quads);
  rt::Rectangle toPixels(const rt::Rectangle& area) const;
  void setScissorRectangleContext(const std::optional<rt::Rectangle>& pixels);
  void logDraw(const Run& run, const Color& color, int first, int quads);
  static bool joins(const Run& run, const Run& head, const Color& color, const DrawState& state);
  void setRoom(int quads);
  void uploadBuffers();

  rt::Ref<rt::GpuDevice> context_;
  rt::Ref<rt::GpuIndexBuffer> indices_;
  rt::Ref<rt::GpuVertexBuffer> buffer_;
  std::vector<Vertex> vertices_;
  std::vector<Run> runs_;  // as many as there is room for quads, behind an empty one
  Run* lastRun_ = nullptr;
  std::vector<std::optional<rt::Rectangle>> scissors_;  // in pixels of the target; the last is on top
  rt::Matrix3D projection_;
  double scaleX_;
  double scaleY_;
  int boundPage_ = 0;
  int curLayer_ = NO_LAYER;
  bool isMain_;
  bool disposed_ = false;
};

// Sends all drawing into a texture until it goes out of scope, whichever way that happens. The texture begins
// transparent and shows what the whole stage would: who wants a part of it moves the quads (`AbstractCachingRenderer`).
class RenderTarget {
 public:
  RenderTarget(Renderer& renderer, rt::GpuTexture& texture);
  ~RenderTarget();
  RenderTarget(const RenderTarget&) = delete;
  RenderTarget& operator=(const RenderTarget&) = delete;

 private:
  friend class Renderer;

  rt::Ref<Renderer> renderer_;
  rt::Ref<rt::GpuTexture> texture_;
  RenderTarget* outer_;
};

}  // namespace ui
