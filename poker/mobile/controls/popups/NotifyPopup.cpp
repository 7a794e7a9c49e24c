#include "poker/mobile/controls/popups/NotifyPopup.h"

#include "poker/mobile/MobileFunnel.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void NotifyPopup::onAddToStage() {
  Notify::onAddToStage();
  if (startTime_ == 0) startTime_ = ui::ZeltoUI::time();
}

void NotifyPopup::close() {
  if (fade_) return;
  if (!parent()) return Notify::close();  // nobody has seen it yet
  fade_ = rt::make<ui::Tween>(this, "alpha", 1, 0, 250, 0, nullptr, ui::Completion(this, &NotifyPopup::onFaded));
  fade_->start();
}

void NotifyPopup::touchBegan() {
  Notify::touchBegan();
  MobileFunnel::firstClick("notify");
  if (closeOnTap_) close();
}

void NotifyPopup::preRender(int time) {
  if (fade_) fade_->render(time);
  Notify::preRender(time);
}

}  // namespace poker
