#include "ui/scene/VerticalLayout.h"

#include <algorithm>

#include "runtime/Number.h"
#include "ui/scene/Group.h"

namespace ui {

void VerticalLayout::layoutUp() {
  int32_t contentWidth = measureBackground().width;
  int32_t contentHeight = 0;
  int32_t count = 0;
  totalFixedHeight_ = totalPercentHeight_ = 0;
  for (const auto& child : group_->ownChildren()) {
    if (!child->includeInLayout()) continue;
    contentWidth = std::max(contentWidth, child->width());
    if (child->percentHeight() != 0) {
      totalPercentHeight_ += child->percentHeight();
    } else {
      totalFixedHeight_ += child->height();
    }
    contentHeight += child->height();
    ++count;
  }
  settleParent();
  totalGapHeight_ = count > 0 ? group_->verticalGap() * (count - 1) : 0;
  finishUp(contentWidth, contentHeight + totalGapHeight_);
}

void VerticalLayout::layoutDown() {
  layoutBackground();
  const int32_t width = group_->innerWidth();
  const int32_t height = group_->innerHeight();
  const int32_t left = group_->xGlobal() + group_->paddingLeft();
  const int32_t top = group_->yGlobal() + group_->paddingTop();
  const int32_t free = height - totalFixedHeight_ - totalGapHeight_;
  int32_t y = totalFixedHeight_ == 0 ? 0 : alignedStart(group_->verticalAlign(), free);

  const Group::Children& children = group_->ownChildren();
  for (size_t i = 0; i < children.size(); ++i) {
    Node& child = *children[i];
    if (!child.includeInLayout()) continue;
    int32_t w = child.width();
    int32_t h = child.height();
    if (child.percentHeight() != 0) {
      double share = static_cast<double>(free) * child.percentHeight() / totalPercentHeight_;
      h = rt::toInt32(share + 0.5);
      if (h >= 0) h = std::max(h, child.minHeight());
    }
    if (child.percentWidth() != 0) w = std::max(width * child.percentWidth() / 100, child.minWidth());
    int32_t x = alignedStart(group_->horizontalAlign(), width - w);
    child.placeInternal(x, y, left + x, top + y, w, h, group_->clipRect());
    y += h + group_->verticalGap();
  }
}

}  // namespace ui
