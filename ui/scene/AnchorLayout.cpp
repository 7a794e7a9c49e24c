#include "ui/scene/AnchorLayout.h"

#include <algorithm>

#include "ui/scene/Group.h"

namespace ui {

namespace {

// One axis of a child and its anchors.
struct Span {
  int32_t position;
  int32_t size;
};

struct Anchors {
  int32_t near;
  int32_t far;
  int32_t center;
  bool hasNear;
  bool hasFar;
  bool hasCenter;
};

Span settle(int32_t inner, int32_t size, const Anchors& anchors) {
  int32_t firstHalf = (inner + (inner > 0)) / 2;  // the larger one
  if (anchors.hasNear) {
    if (anchors.hasCenter) return {anchors.near, firstHalf - anchors.near};
    return {anchors.near, anchors.hasFar ? inner - anchors.near - anchors.far : size};
  }
  if (anchors.hasFar) {
    if (anchors.hasCenter) return {firstHalf, inner - firstHalf - anchors.far};
    return {inner - size - anchors.far, size};
  }
  if (anchors.hasCenter) return {(inner - size + 2 * anchors.center) / 2, size};
  return {0, size};
}

}  // namespace

void AnchorLayout::layoutUp() {
  Size content = measureBackground();
  for (const auto& child : group_->ownChildren()) {
    if (!child->includeInLayout()) continue;
    content.width = std::max(content.width, child->width());
    content.height = std::max(content.height, child->height());
  }
  finishUp(content.width, content.height);
}

void AnchorLayout::layoutDown() {
  layoutBackground();
  const int32_t width = group_->innerWidth();
  const int32_t height = group_->innerHeight();
  const int32_t left = group_->xGlobal() + group_->paddingLeft();
  const int32_t top = group_->yGlobal() + group_->paddingTop();
  const ClipRect* clip = group_->clipRect();
  const Group::Children& children = group_->ownChildren();
  for (size_t i = 0; i < children.size(); ++i) {
    Node& child = *children[i];
    if (!child.includeInLayout()) continue;
    int32_t w = child.width();
    int32_t h = child.height();
    if (child.percentWidth() != 0) w = std::max(width * child.percentWidth() / 100, child.minWidth());
    if (child.percentHeight() != 0) h = std::max(height * child.percentHeight() / 100, child.minHeight());
    Span x = settle(width, w,
                    {child.left(), child.right(), child.horizontalCenter(), child.hasLeft, child.hasRight,
                     child.hasHorizontalCenter});
    Span y = settle(
        height, h,
        {child.top(), child.bottom(), child.verticalCenter(), child.hasTop, child.hasBottom, child.hasVerticalCenter});
    child.placeInternal(x.position, y.position, left + x.position, top + y.position, x.size, y.size, clip);
  }
}

}  // namespace ui
