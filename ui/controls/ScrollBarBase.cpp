#include "ui/controls/ScrollBarBase.h"

#include "runtime/Loop.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

void ScrollBarBase::show() {
  if (isDisposed()) return;
  goesAt_ = -1;
  setIncludeAndVisible(true);
}

void ScrollBarBase::hide(bool immediately) {
  if (isDisposed()) return;
  if (immediately) {
    disappear();
  } else {
    goesAt_ = rt::Loop::get().now() + DELAY;
    ZeltoUI::wake();
  }
}

void ScrollBarBase::render(int time) {
  Group::render(time);
  if (goesAt_ < 0) return;
  ZeltoUI::wake();
  if (time >= goesAt_) disappear();
}

void ScrollBarBase::disappear() {
  goesAt_ = -1;
  setIncludeAndVisible(false);
}

}  // namespace ui
