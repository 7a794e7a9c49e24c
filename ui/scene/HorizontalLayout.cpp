#include "ui/scene/HorizontalLayout.h"

#include <algorithm>

#include "runtime/Number.h"
#include "ui/scene/Group.h"

namespace ui {

void HorizontalLayout::layoutUp() {
  int32_t contentWidth = 0;
  int32_t contentHeight = measureBackground().height;
  int32_t count = 0;
  totalFixedWidth_ = totalPercentWidth_ = 0;
  for (const auto& child : group_->ownChildren()) {
    if (!child->includeInLayout()) continue;
    contentHeight = std::max(contentHeight, child->height());
    if (child->percentWidth() != 0) {
      totalPercentWidth_ += child->percentWidth();
    } else {
      totalFixedWidth_ += child->width();
    }
    contentWidth += child->width();
    ++count;
  }
  settleParent();
  totalGapWidth_ = count > 0 ? group_->horizontalGap() * (count - 1) : 0;
  finishUp(contentWidth + totalGapWidth_, contentHeight);
}

void HorizontalLayout::layoutDown() {
  layoutBackground();
  const int32_t width = group_->innerWidth();
  const int32_t height = group_->innerHeight();
  const int32_t left = group_->xGlobal() + group_->paddingLeft();
  const int32_t top = group_->yGlobal() + group_->paddingTop();
  const int32_t free = width - totalFixedWidth_ - totalGapWidth_;
  int32_t x = totalFixedWidth_ == 0 ? 0 : alignedStart(group_->horizontalAlign(), free);

  const Group::Children& children = group_->ownChildren();
  for (size_t i = 0; i < children.size(); ++i) {
    Node& child = *children[i];
    if (!child.includeInLayout()) continue;
    int32_t w = child.width();
    int32_t h = child.height();
    if (child.percentWidth() != 0) {
      double share = static_cast<double>(child.percentWidth()) / totalPercentWidth_;
      w = rt::toInt32(free * share);
    }
    if (child.percentHeight() != 0) h = height * child.percentHeight() / 100;
    int32_t y = alignedStart(group_->verticalAlign(), height - h);
    child.placeInternal(x, y, left + x, top + y, w, h, group_->clipRect());
    x += w + group_->horizontalGap();
  }
}

}  // namespace ui
