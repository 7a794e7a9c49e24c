#include "poker/mobile/table/chat/ChatPanelInput.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

void ChatPanelInput::assemble() {
  Group::assemble();
  place({.height = STATIC_HEIGHT, .wide = 100});
  setPaddingLeftDp(4);
  setPaddingRightDp(RIGHT);
  add({ui(textInput_, {.left = 0, .right = 0, .centerY = 0, .height = 32})
           .set(&ui::TextInput::setTextFormat, rt::make<ui::ZeltoTextFormat>(Fonts::FONT_12, Fonts::COLOR_GRAY_2))
           .statName("chat_input")});
  textInput_->setPaddingLeftDp(8);
  textInput_->setPaddingRightDp(6);
  textInput_->setBackgroundSkin(rt::make<ui::Scale9Image>(I::assets->field_textField()));
  textInput_->setDefaultText(core::getLocale("chat.input.default"));
}

void ChatPanelInput::setBan(bool ban) {
  if (std::exchange(ban_, ban) == ban) return;
  textInput_->setIsEnabled(!ban);
  textInput_->setText("");
  textInput_->setDefaultText(core::getLocale(ban ? "chat.input.ban" : "chat.input.default"));
}

void ChatPanelInput::setVisible(bool visible) {
  Group::setVisible(visible);
  textInput_->setVisible(visible);
}

}  // namespace poker
