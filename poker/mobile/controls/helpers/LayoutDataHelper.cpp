#include "poker/mobile/controls/helpers/LayoutDataHelper.h"

namespace poker {

void LayoutDataHelper::setLayoutHorizontalSize(ui::DisplayObject* group, const rt::Value& layout) {
  if (!group) return;
  if (const rt::Value& left = layout["left"]; !left.isNothing()) {
    group->hasRight = false;
    group->setLeftDp(left.toInt());
  } else if (const rt::Value& right = layout["right"]; !right.isNothing()) {
    group->hasLeft = false;
    group->setRightDp(right.toInt());
  }
}

void LayoutDataHelper::setLayoutVerticalSize(ui::DisplayObject* group, const rt::Value& layout) {
  if (!group) return;
  if (const rt::Value& top = layout["top"]; !top.isNothing()) {
    group->hasBottom = false;
    group->setTopDp(top.toInt());
  } else if (const rt::Value& bottom = layout["bottom"]; !bottom.isNothing()) {
    group->hasTop = false;
    group->setBottomDp(bottom.toInt());
  }
}

}  // namespace poker
