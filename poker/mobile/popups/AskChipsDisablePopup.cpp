#include "poker/mobile/popups/AskChipsDisablePopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"

namespace poker {

void AskChipsDisablePopup::assemble() {
  BandPopup::assemble();
  setBand(340, 140);
  add({
      ui<ui::Image>({.top = 12, .centerX = 0}).image(I::assets->icon_bank_chips_50()),
      ui(label_, {.top = 92, .centerX = 0, .width = 300})
          .font(Fonts::FONT_13, Fonts::COLOR_WHITE, ui::TextAlign::Center)
          .multiline(),
      mainButton(button_)
          .look(ComponentNames::BUTTON_BLUE_WIDE)
          .statName("ok")
          .click(this, &AskChipsDisablePopup::onCloseButtonClick),
  });
}

void AskChipsDisablePopup::init(const ShowAskChipsDisabled&) {
  setTitle(core::getLocale("ui.AskChipsDisablePopup.title"));
  label_->setText(core::getLocale("ui.AskChipsDisablePopup.text"));
  button_->setLabel(core::getLocale("ok"));
}

}  // namespace poker
