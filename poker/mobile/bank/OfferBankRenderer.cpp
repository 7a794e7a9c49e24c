#include "poker/mobile/bank/OfferBankRenderer.h"

#include <cmath>

#include "core/l10n/Locale.h"
#include "poker/data/UniverseData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/bank/BuyCurrencyRendererFactory.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/VerticalLayout.h"

using core::getLocale;

namespace poker {

void OfferBankRenderer::assemble() {
  BaseBuyCurrencyRenderer::assemble();
  makeGround(I::assets->asset_bankOfferBkg(), I::assets->asset_bankOfferImgBkg());
  const int32_t bottom = isArabic() ? (isNew() ? 8 : 10) : isNew() ? 2 : 4;
  ribbon_ = makeRibbon(I::assets->gold_ribbon(), 3, bottom);
  currencyLabel_ = makeText(Fonts::FONT_18b);
  bonusLabel_ = makeText(Fonts::FONT_14b);
  priceLabel_ = makeText(Fonts::FONT_13, Fonts::COLOR_GRAY_BANK);
  priceLabel_->setHorizontalCenterDp(0);
  ui(currencyGroup_).add({currencyLabel_, bonusLabel_});
  setMoneyBox(currencyGroup_);
  currencyGroup_->setLayout(rt::make<ui::VerticalLayout>());
  currencyGroup_->setGapDp(-1);
  add({ribbon_.group, currencyGroup_, priceLabel_});
}

void OfferBankRenderer::updateSize() {
  BaseBuyCurrencyRenderer::updateSize();
  const bool isSmall = this->isSmall();
  currencyLabel_->setFont((isSmall ? Fonts::FONT_14b : Fonts::FONT_18b).name());
  currencyGroup_->setHeightDp(isSmall ? 65 : 75);
  currencyGroup_->setBottomDp(isSmall ? 12 : 23);
  priceLabel_->setBottomDp(isSmall ? 4 : 10);
}

void OfferBankRenderer::commitData() {
  BaseBuyCurrencyRenderer::commitData();
  const auto& entry = *data().as<BuyCurrencyRendererData>();
  const PokerPaymentItem& item = *entry.paymentVariant;
  const int32_t currency = MoneyType::toNumber(item.currency());
  const bool isOther = item.hasExtraBonus();
  const double bonus = isOther ? item.extraBonusQuantity() : item.bonusQuantity();
  const int32_t bonusCurrency = isOther ? MoneyType::toNumber(item.extraBonusCurrency()) : currency;

  updateCurrencyIcon(std::floor(item.price), currency, bonus > 0);
  currencyLabel_->setText(amountText(item.quantity()) + " " +
                          (isSmall() ? Str::getCurrencyMediumIcon(currency) : Str::getCurrencyBigIcon(currency)));
  showLine(*bonusLabel_, bonus > 0 ? Str::ICON_GIFT_PLUS.markup() + " " + amountText(bonus) + " " +
                                         Str::getCurrencyMediumIcon(bonusCurrency)
                                   : "");
  showRibbon(item, entry.ticket);
  priceLabel_->setText(priceText(item));
}

void OfferBankRenderer::showRibbon(const PokerPaymentItem& item, const rt::Ref<ScratchersTicketData>& ticket) {
  constexpr ui::Color SOFT{1, 1, 1, 0.85};
  const std::string own = UniverseData::current()->ask<IPaymentPromotions>().offerRibbon(item);
  const bool isProfitable = !isNew() && item.profit() > 0;
  showLine(*ribbon_.good, isNew() && ticket ? "" : own.empty() ? getLocale("offer.ribbon") : own);
  showLine(*ribbon_.discount, isProfitable ? getLocale("bank.bonus", item.profit()) : "");
  showLine(*ribbon_.tickets, ticket ? getScratchersText(*ticket, item.quantity()) : "");
  ribbon_.skin->setTexture(isProfitable ? I::assets->gold_wide_ribbon()
                           : isNew()    ? I::assets->gold_ribbon_4()
                                        : I::assets->gold_ribbon());
  if (isNew()) {
    ribbon_.good->setMultiplyColor(SOFT);
    ribbon_.tickets->setMultiplyColor(SOFT);
  }
}

}  // namespace poker
