#include "ui/controls/PopupScreen.h"

#include "ui/scene/PopupLayout.h"

namespace ui {

PopupScreen::PopupScreen(const rt::Ref<Popup>& popup, bool centered, int32_t boundPadding, bool closeOnBgTouch)
    : popup_(popup), centered_(centered), boundPadding_(boundPadding), closeOnBgTouch_(closeOnBgTouch) {}

void PopupScreen::assemble() {
  Group::assemble();
  place({.wide = 100, .high = 100});
  setTouchable(true);
  popup_->once(Popup::CLOSE_POPUP, this, &PopupScreen::onClosePopup);
  popup_->setTouchable(!popup_->closeOnTouch());
  if (centered_) popup_->place({.centerX = 0, .centerY = 0});
  addChild(popup_);
}

rt::Ref<LayoutBase> PopupScreen::getLayout() { return rt::make<PopupLayout>(boundPadding_); }

void PopupScreen::touchBegan() {
  if (closeOnBgTouch_) popup_->onCloseButtonClick();
}

void PopupScreen::render(int time) {
  Group::render(time);
  if (!notShown_ || (width() == 0 && height() == 0)) return;
  notShown_ = false;
  dispatch<PopupScreenEvent>(PopupScreenEvent::SHOWN);
}

void PopupScreen::onRemoveFromStage() {
  Group::onRemoveFromStage();
  notShown_ = true;
}

void PopupScreen::onClosePopup() {
  notShown_ = true;
  dispatch(Popup::CLOSE_POPUP);
}

}  // namespace ui
