#pragma once

#include <memory>
#include <optional>

#include "runtime/Geometry.h"
#include "ui/core/AbstractCachingRenderer.h"
#include "ui/core/Layer.h"
#include "ui/scene/Group.h"

namespace ui {

// A group whose drawing is kept on the GPU and repeated while nothing inside changes: the frame doesn't walk its
// subtree. A change is captured in its frame and in the next one, and repeated from then on.
//
// It also has a transform, by which the GPU moves all that the group draws; moving it captures nothing anew. Lists
// scroll in this way.
class CachingGroup : public Group, public IDrawer {
  RT_CLASS(CachingGroup, Group)
 public:
  static void describe(rt::Members<CachingGroup>& members);

  // The quads for which a capture has room at first; it grows with its content.
  explicit CachingGroup(int32_t maxSpriteCount = 0);
  ~CachingGroup() override;

  // While off, it draws like any group.
  bool isCachingOn() const { return isCachingOn_; }
  virtual void setIsCachingOn(bool caching);
  int32_t maxSpriteCount() const { return maxSpriteCount_; }
  void setMaxSpriteCount(int32_t count) { maxSpriteCount_ = count; }

  // ---- The transform, about the group's top left corner. Angles are in degrees.

  // Change it in place and set it again: `setLocalTransform(localTransform())`. Setting another matrix resets the
  // rotations.
  rt::Matrix3D& localTransform() { return state().localTransform; }
  void setLocalTransform(const rt::Matrix3D& transform);
  double rotation() const { return state_ ? state_->rotation : 0; }
  void setRotation(double degrees);
  double rotationY() const { return state_ ? state_->rotationY : 0; }
  void setRotationY(double degrees);  // about the pivot, which must be set

  // ---- Nodes that are drawn into this group although they aren't below it (`Node::setCache`)

  void addExternal(Node* node);
  void removeExternal(Node* node);

  // Frees what is kept on the GPU. It comes back when the group is drawn again.
  void remove();

  // ---- The frame

  void draw() override;
  void setClipContent(bool clip) override;
  bool validateClipRect(const ClipRect* parentClip) override;
  void validateDown() override;
  rt::Matrix3D parentTransform() const override;
  Node* getNodeUnderMouse(int32_t x, int32_t y) override;
  void render(int time) override;
  using Resting = CachingGroup;
  void dispose() override;

 protected:
  void onAddToStage() override;
  void onRemoveFromStage() override;

  // While caching, the clip is a scissor around what the group draws and doesn't go down to the children.
  const std::optional<rt::Rectangle>& clip() const;

  const std::optional<rt::Point>& pivotPoint() const;
  void setPivotPoint(const rt::Point& pivot) { state().pivot = pivot; }

  // The renderer that captures; null while none can be made.
  AbstractCachingRenderer* cachingRenderer() const { return state_ ? state_->renderer.get() : nullptr; }
  void createRenderer();
  virtual rt::Ref<AbstractCachingRenderer> createRendererImpl();
  virtual void disposeRenderer();
  virtual void onLostContext() { onAddToStage(); }

  // Whether the subtree must be captured anew.
  bool isStale() const;
  // Draws the subtree into the caching renderer, which keeps it.
  void captureChildren(int time);

  const rt::Matrix3D& matrixTransform() const;
  void updateMatrixTransform();
  void transformChanged();

 private:
  // What a group needs once it caches or is moved.
  struct State {
    rt::Matrix3D localTransform;
    rt::Matrix3D matrixTransform;  // the same on the stage
    std::optional<rt::Rectangle> clip;
    ClipRect box;  // on the stage, as it was last placed
    rt::Ref<AbstractCachingRenderer> renderer;
    std::vector<rt::Weak<Node>> externals;
    std::optional<rt::Point> pivot;
    double rotation = 0;
    double rotationY = 0;
    uint32_t capturedIn = 0;  // the frame of the last capture
    int time = 0;             // of the present frame
  };
  State& state();

  std::unique_ptr<State> state_;
  int32_t maxSpriteCount_;
  bool isCachingOn_ = true;
};

}  // namespace ui
