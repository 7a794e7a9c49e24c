#include "ui/scene/PopupLayout.h"

#include <algorithm>

#include "ui/scene/Group.h"

namespace ui {

void PopupLayout::layoutDown() {
  layoutBackground();
  const int32_t width = group_->innerWidth();
  const int32_t height = group_->innerHeight();
  const int32_t left = group_->xGlobal() + group_->paddingLeft();
  const int32_t top = group_->yGlobal() + group_->paddingTop();
  auto bounded = [this](int32_t position, int32_t size, int32_t room) {
    return std::max(std::min(position, room - boundPadding_ - size), boundPadding_);
  };
  const Group::Children& children = group_->ownChildren();
  for (size_t i = 0; i < children.size(); ++i) {
    Node& child = *children[i];
    if (!child.includeInLayout()) continue;
    int32_t x = 0;
    int32_t y = 0;
    int32_t w = child.percentWidth() != 0 ? width * child.percentWidth() / 100 : child.width();
    int32_t h = child.percentHeight() != 0 ? height * child.percentHeight() / 100 : child.height();
    if (child.hasHorizontalCenter) x = (width - w + 2 * child.horizontalCenter()) / 2;
    if (child.hasVerticalCenter) y = (height - h + 2 * child.verticalCenter()) / 2;
    if (child.hasLeft) {
      x = child.left();
      if (child.hasRight) w = width - child.left() - child.right();
    } else if (child.hasRight) {
      x = width - child.width() - child.right();
    }
    if (child.hasTop) {
      y = child.top();
      if (child.hasBottom) h = height - child.top() - child.bottom();
    } else if (child.hasBottom) {
      y = height - child.height() - child.bottom();
    }
    x = bounded(x, w, group_->width());
    y = bounded(y, h, group_->height());
    child.placeInternal(x, y, left + x, top + y, w, h, group_->clipRect());
  }
}

}  // namespace ui
