#include "ui/scene/DisplayObject.h"

#include "runtime/Number.h"
#include "ui/core/dpi.h"

namespace ui {

void DisplayObject::describe(rt::Members<DisplayObject>& members) {
  members.setter<&DisplayObject::setWidthDp>("widthDp");
  members.setter<&DisplayObject::setHeightDp>("heightDp");
  members.setter<&DisplayObject::setMinWidthDp>("minWidthDp");
  members.setter<&DisplayObject::setMaxWidthDp>("maxWidthDp");
  members.setter<&DisplayObject::setMinHeightDp>("minHeightDp");
  members.setter<&DisplayObject::setMaxHeightDp>("maxHeightDp");
  members.setter<&DisplayObject::setLeftDp>("leftDp");
  members.setter<&DisplayObject::setTopDp>("topDp");
  members.setter<&DisplayObject::setRightDp>("rightDp");
  members.setter<&DisplayObject::setBottomDp>("bottomDp");
  members.setter<&DisplayObject::setHorizontalCenterDp>("horizontalCenterDp");
  members.setter<&DisplayObject::setVerticalCenterDp>("verticalCenterDp");
}

int32_t DisplayObject::toPixels(int32_t dp) { return rt::toInt32(dp * dpi); }

void DisplayObject::setSizeDp(int32_t widthDp, int32_t heightDp) {
  setWidthDp(widthDp);
  setHeightDp(heightDp);
}

const std::string& DisplayObject::statName() const {
  static const std::string other = "other";
  return rare_ ? rare_->statName : other;
}

void DisplayObject::setStatName(std::string_view name) {
  if (statName() != name) rare().statName = name;
}

void DisplayObject::setLayer(int32_t layer) {
  if (std::exchange(layer_, layer) != layer) setWasChanged(true);
}

void DisplayObject::setLayerZIndex(int32_t index) {
  if (std::exchange(layerZIndex_, index) != index) setWasChanged(true);
}

void DisplayObject::place(const Box& box) {
  auto set = [this](int32_t value, void (Node::*setter)(int32_t)) {
    if (value != Box::UNSET) (this->*setter)(value);
  };
  auto setDp = [&](int32_t dp, void (Node::*setter)(int32_t)) {
    if (dp != Box::UNSET) set(toPixels(dp), setter);
  };
  setDp(box.left, &Node::setLeft);
  setDp(box.top, &Node::setTop);
  setDp(box.right, &Node::setRight);
  setDp(box.bottom, &Node::setBottom);
  setDp(box.centerX, &Node::setHorizontalCenter);
  setDp(box.centerY, &Node::setVerticalCenter);
  setDp(box.width, &Node::setWidth);
  setDp(box.height, &Node::setHeight);
  set(box.wide, &Node::setPercentWidth);
  set(box.high, &Node::setPercentHeight);
  setDp(box.minWidth, &Node::setMinWidth);
  setDp(box.minHeight, &Node::setMinHeight);
  setDp(box.maxWidth, &Node::setMaxWidth);
  setDp(box.maxHeight, &Node::setMaxHeight);
}

}  // namespace ui
