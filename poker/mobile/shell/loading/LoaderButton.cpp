#include "poker/mobile/shell/loading/LoaderButton.h"

#include "runtime/stage/TouchEvent.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void LoaderButton::assemble() {
  Container::assemble();
  setMouseChildren(false);
  setHandCursor(true);
  listen(rt::TouchEvent::BEGIN, this, &LoaderButton::onTouchBegin);
  listen(rt::TouchEvent::LEAVE, this, &LoaderButton::onTouchGone);
  listen(rt::TouchEvent::END, this, &LoaderButton::onTouchGone);
  updateVisualState();
}

void LoaderButton::change(bool& flag, bool value) {
  if (flag == value) return;
  flag = value;
  if (ui::ZeltoUI::instance) ui::ZeltoUI::instance->boost();
  updateVisualState();
}

}  // namespace poker
