#include "ui/controls/VerticalSlider.h"

#include "runtime/Number.h"
#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

rt::Ref<SliderProgressBar> VerticalSlider::getProgressBar() {
  auto bar = SliderBase::getProgressBar();
  bar->setDirection(SliderProgressBar::Direction::Vertical);
  bar->place({.centerX = 0, .high = 100});
  return bar;
}

void VerticalSlider::update() {
  int32_t way = height() - thumb()->height();
  thumb()->setTop(rt::toInt32(way - way * percent()));
  SliderBase::update();
}

void VerticalSlider::onThumbChange() {
  int32_t way = height() - thumb()->height();
  int32_t pointer = ZeltoUI::instance->touchManager()->yMouse() - yGlobal();
  setValueAt(way - pointer - thumb()->yOffsetMouse(), way);
}

}  // namespace ui
