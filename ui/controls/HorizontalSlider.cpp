#include "ui/controls/HorizontalSlider.h"

#include "runtime/Number.h"
#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

rt::Ref<SliderProgressBar> HorizontalSlider::getProgressBar() {
  return ui<SliderProgressBar>({.centerY = 0, .wide = 100});
}

void HorizontalSlider::update() {
  thumb()->setLeft(rt::toInt32((width() - thumb()->width()) * percent()));
  SliderBase::update();
}

void HorizontalSlider::onThumbChange() {
  int32_t pointer = ZeltoUI::instance->touchManager()->xMouse() - xGlobal();
  setValueAt(pointer + thumb()->xOffsetMouse(), width() - thumb()->width());
}

}  // namespace ui
