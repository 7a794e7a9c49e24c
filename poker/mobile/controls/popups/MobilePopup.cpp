#include "poker/mobile/controls/popups/MobilePopup.h"

#include "poker/mobile/I.h"
#include "poker/mobile/MobileFunnel.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "runtime/MouseEvent.h"

namespace poker {

void MobilePopup::assemble() {
  Popup::assemble();
  header_ = createHeader();
  header = header_;
  setPaddingLeftDp(12);
  setPaddingRightDp(12);
  setPaddingBottomDp(15);
  setBackgroundSkin(rt::make<ui::Scale9ImageTiled>(I::assets->bkg_simplePopup()));
}

rt::Ref<ui::Header> MobilePopup::createHeader() {
  auto made = rt::make<ui::Header>();
  made->setTitleTextFormat(rt::make<ui::ZeltoTextFormat>(Fonts::FONT_15b, Fonts::COLOR_WHITE));
  made->setPaddingTopDp(8);
  made->setPaddingLeftDp(12);
  made->setPaddingRightDp(12);
  made->setHeightDp(44);
  closeButton_ = createCloseButton();
  if (closeButton_) made->addRightItem(closeButton_);
  return made;
}

rt::Ref<ui::Button> MobilePopup::createCloseButton() {
  return ui<ui::Button>().look(ComponentNames::BUTTON_CLOSE).click(this, &MobilePopup::onCloseButtonClick);
}

void MobilePopup::disposeCloseButton() {
  const rt::Ref<ui::Button> button = std::exchange(closeButton_, nullptr);
  if (!button) return;
  button->unlisten(rt::MouseEvent::CLICK, this, &MobilePopup::onCloseButtonClick);
  button->removeFromParent();
}

void MobilePopup::setTitle(std::string_view title) {
  if (header_) header_->setTitle(title);
}

void MobilePopup::onCloseButtonClick() {
  MobileFunnel::firstClick("popup_button");
  Popup::onCloseButtonClick();
}

void MobilePopup::validateUp() {
  constexpr double TITLE_WIDTH_PERCENT = 0.7;
  Popup::validateUp();
  if (!header_) return;
  const int32_t free = width() - header_->rightGroup()->width();
  header_->titleLabel()->setTrimWidth(static_cast<int32_t>(free * TITLE_WIDTH_PERCENT));
}

}  // namespace poker
