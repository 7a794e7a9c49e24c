#include "ui/scene/LayoutBase.h"

#include "ui/core/ZeltoUI.h"
#include "ui/scene/Group.h"
#include "ui/scene/LayoutManager.h"

namespace ui {

LayoutBase::Size LayoutBase::measureBackground() {
  DisplayObject* skin = group_->backgroundSkin();
  if (!skin) return {};
  rt::guarded([skin] { skin->validateUp(); });
  return {std::max(0, skin->width() - group_->paddingLeft() - group_->paddingRight()),
          std::max(0, skin->height() - group_->paddingTop() - group_->paddingBottom())};
}

void LayoutBase::finishUp(int32_t contentWidth, int32_t contentHeight) {
  LayoutManager& manager = *ZeltoUI::instance->layoutManager();
  int32_t width = group_->autoWidth() ? contentWidth + group_->paddingLeft() + group_->paddingRight() : group_->width();
  int32_t height =
      group_->autoHeight() ? contentHeight + group_->paddingTop() + group_->paddingBottom() : group_->height();
  if (group_->setSizeInternal(width, height)) manager.invalidateUp(group_->parent());
  manager.invalidateDown(group_);
}

void LayoutBase::settleParent() {
  bool isMeasured = group_->autoWidth() && group_->autoHeight();
  bool isShare = group_->percentWidth() != 0 || group_->percentHeight() != 0;
  if (!isMeasured && isShare && group_->parent()) rt::guarded([this] { group_->parent()->validateDown(); });
}

void LayoutBase::layoutBackground() {
  DisplayObject* skin = group_->backgroundSkin();
  if (!skin) return;
  skin->placeInternal(0, 0, group_->xGlobal(), group_->yGlobal(), group_->width(), group_->height(),
                      group_->clipRect());
}

}  // namespace ui
