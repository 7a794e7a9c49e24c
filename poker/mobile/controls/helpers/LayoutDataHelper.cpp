#include "poker/mobile/controls/helpers/LayoutDataHelper.h"

namespace poker {

namespace {

void place(ui::DisplayObject* group, const rt::Value& layout, const char* key,
           void (ui::DisplayObject::*setter)(int32_t), const char* otherKey,
           void (ui::DisplayObject::*otherSetter)(int32_t)) {
  if (!group) return;
  if (!layout[key].isNothing()) {
    (group->*setter)(layout[key].toInt());
  } else if (!layout[otherKey].isNothing()) {
    (group->*otherSetter)(layout[otherKey].toInt());
  }
}

}  // namespace

void LayoutDataHelper::setLayoutHorizontalSize(ui::DisplayObject* group, const rt::Value& layout) {
  place(group, layout, "left", &ui::DisplayObject::setLeftDp, "right", &ui::DisplayObject::setRightDp);
}

void LayoutDataHelper::setLayoutVerticalSize(ui::DisplayObject* group, const rt::Value& layout) {
  place(group, layout, "top", &ui::DisplayObject::setTopDp, "bottom", &ui::DisplayObject::setBottomDp);
}

}  // namespace poker
