#include "poker/mobile/table/panels/AddCurrencyField.h"

#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/show/Bank.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void AddCurrencyField::assemble() {
  HGroup::assemble();
  place({.minWidth = 120, .gap = 10, .align = ui::Align::Right, .valign = ui::Align::Middle});
  setPaddingLeftDp(10);
  setPaddingTopDp(-1);
  setBackgroundSkin(rt::make<ui::Scale3ImageHorMirror>(I::assets->field_currencyField()));
  add({
      ui(chipsLabel_).font(Fonts::FONT_13b),
      ui(bankButton_)
          .look(ComponentNames::BUTTON_ADD_CHIPS)
          .statName("add_chips")
          .click(this, &AddCurrencyField::openBank),
  });
}

void AddCurrencyField::setChips(double amount, int32_t moneyType) {
  chipsLabel_->setText(moneyType == MoneyType::WEEKLY_CHIPS ? Str::weeklyChips(amount) : Str::chips(amount));
}

void AddCurrencyField::setShowBankButton(bool isShown) {
  bankButton_->setIncludeAndVisible(isShown);
  setPaddingRightDp(isShown ? 0 : 10);
}

void AddCurrencyField::openBank() { I::view->show(ShowBank{}); }

}  // namespace poker
