#include "poker/mobile/bank/MoneyPanel.h"

#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"
#include "device/modules/PlayMoney.h"
#include "poker/data/UniverseData.h"
#include "poker/data/payment/IPaymentPromotions.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/Scale3ImageHor.h"

using core::getLocale;

namespace poker {

void MoneyPanel::assemble() {
  HGroup::assemble();
  place({.gap = 18, .valign = ui::Align::Middle});
  setPaddingLeftDp(10);
  setPaddingRightDp(10);
  setBackgroundSkin(rt::make<ui::Scale3ImageHor>(I::assets->asset_currancyBkg()));
  const auto amount = [this](rt::Ref<ui::Label>& field, uint32_t color) {
    return ui(field).font(Fonts::FONT_14b, color);
  };
  add({
      ui<ui::HGroup>({.wide = 100, .gap = 8, .valign = ui::Align::Middle})
          .add({
              ui(badge_, {.width = 30, .height = 30}).image(I::assets->topPanel_bankFirstpay()),
              ui(sale_).font(Fonts::FONT_12b, Fonts::COLOR_YELLOW_2),
              ui(caption_, {.wide = 100})
                  .font(Fonts::FONT_12, Fonts::COLOR_GRAY_2)
                  .set(&ui::Label::setTrimByParent, true),  // the richer he is, the less room there is
          }),
      amount(chipsRenderer_, Fonts::COLOR_YELLOW),
      amount(respectsRenderer_, Fonts::COLOR_GREEN),
      amount(coinsRenderer_, Fonts::COLOR_WHITE),
  });
}

void MoneyPanel::showTerms(bool hasPrices) {
  const PaymentPromotion sale = UniverseData::current()->ask<IPaymentPromotions>().paymentPromotion();
  const bool isSale = hasPrices && sale.multiplier > 0;
  const bool takesPlayMoney = hasPrices && device::PlayMoney::mode != device::PlayMoney::Mode::Closed;
  badge_->setIncludeAndVisible(isSale);
  sale_->setIncludeAndVisible(isSale);
  sale_->setText(
      getLocale(sale.isFirstPayment ? "ui.MoneyPanel.firstPurchase" : "ui.MoneyPanel.sale", sale.multiplier));
  caption_->setText(takesPlayMoney ? getLocale("ui.MoneyPanel.playMoney")
                    : isSale       ? std::string()
                                   : getLocale("ui.MoneyPanel.caption"));
}

void MoneyPanel::setValue(double chips, double respects, double coins) {
  const auto show = [](ui::Label& label, const TextIcon& icon, double amount) {
    label.setText(icon.markup() + " " + core::TextUtil::currencyFormat(amount));
  };
  show(*chipsRenderer_, Str::icon_chips_medium, chips);
  show(*respectsRenderer_, Str::icon_respects_medium, respects);
  show(*coinsRenderer_, Str::icon_coins_medium, coins);
}

}  // namespace poker
