#include "poker/mobile/controls/pictures/CurrencyOfferMoneyIcon.h"

#include "core/l10n/TextUtil.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"
#include "ui/controls/Anchor.h"

namespace poker {

void CurrencyOfferMoneyIcon::assemble() {
  Group::assemble();
  add({
      ui<ui::Anchor>({.bottom = 5, .centerX = 0})
          .add({ui<ui::Image>({.bottom = 0, .centerX = 0}).image(I::assets->asset_OfferBig_shade())}),
      ui(icon_, {.bottom = 13, .centerX = 0}),
      ui(amount_, {.bottom = -4, .centerX = 0}).font(Fonts::FONT_24b),  // the digits then end at the lower edge
      ui(bonus_, {.top = 0, .centerX = 0})
          .font(Fonts::FONT_15b, Fonts::COLOR_YELLOW)
          .text("popup.currency_offer.bonus"),
  });
  showMoney();
}

void CurrencyOfferMoneyIcon::setMoney(const rt::Ref<MoneyData>& money) {
  if (money_ == money) return;
  money_ = money;
  showMoney();
}

void CurrencyOfferMoneyIcon::setIsBonus(bool isBonus) {
  if (isBonus_ == isBonus) return;
  isBonus_ = isBonus;
  showMoney();
}

void CurrencyOfferMoneyIcon::showMoney() {
  icon_->setIncludeAndVisible(money_ != nullptr);
  amount_->setIncludeAndVisible(money_ != nullptr);
  bonus_->setIncludeAndVisible(isBonus_);
  if (!money_) return;
  icon_->setTexture(isBonus_ ? Str::getCurrenciesBigIcon(money_->currency())
                             : Str::getCurrenciesHugeIcon(money_->currency()));
  amount_->setText(core::TextUtil::currencyFormat(money_->value()));
}

}  // namespace poker
