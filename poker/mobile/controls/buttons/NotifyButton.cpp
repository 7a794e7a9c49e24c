#include "poker/mobile/controls/buttons/NotifyButton.h"

namespace poker {

void NotifyButton::assemble() {
  ui(notifyIndicator_, {.top = -2, .right = -6});
  notifyIndicator_->setIncludeAndVisible(false);
  Radio::assemble();
}

void NotifyButton::setNotifyCount(int32_t count) {
  notifyIndicator_->setCount(count);
  notifyIndicator_->setIncludeAndVisible(count > 0);
}

void NotifyButton::updateIcon() {
  Radio::updateIcon();
  iconContainer()->addChild(notifyIndicator_);
}

}  // namespace poker
