#include "ui/controls/SliderThumb.h"

#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

void SliderThumb::touchBegan() {
  if (!isEnabled()) return;
  isDragged_ = true;
  Button::touchBegan();
  updateMouseOffset();
  dispatch(rt::Event::CHANGE);
}

void SliderThumb::touchMove() {
  if (isEnabled()) dispatch(rt::Event::CHANGE);
}

void SliderThumb::touchEnd(bool inside) {
  isDragged_ = false;
  if (!isEnabled()) return;
  Button::touchEnd(inside);
  dispatch(TOUCH_END);
}

void SliderThumb::updateMouseOffset() {
  const TouchManager* touches = ZeltoUI::instance->touchManager();
  xOffsetMouse_ = xGlobal() - touches->xMouse();
  yOffsetMouse_ = yGlobal() - touches->yMouse();
}

}  // namespace ui
