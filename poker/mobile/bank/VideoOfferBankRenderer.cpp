#include "poker/mobile/bank/VideoOfferBankRenderer.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/StockUnitSupersonic.h"
#include "poker/mobile/bank/BuyCurrencyRendererFactory.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"

using core::getLocale;

namespace poker {

void VideoOfferBankRenderer::assemble() {
  BaseBuyCurrencyRenderer::assemble();
  makeGround(I::assets->asset_bankAskBkg(), I::assets->asset_bankImgBkg());
  currencyImage()->setTexture(I::assets->icon_bankChips_videoChips());
  currencyImage()->hasHorizontalCenter = false;
  currencyImage()->place({.left = 29});
  currencyText_ = makeText(Fonts::FONT_12);
  currencyLabel_ = makeText(Fonts::FONT_18b);
  freeLabel_ = makeText(Fonts::FONT_13b, Fonts::COLOR_GRAY_BANK);
  freeLabel_->setText(getLocale("bank.videoChips.bottomText"));
  freeLabel_->setHorizontalCenterDp(0);
  ui(currencyGroup_).add({currencyText_, currencyLabel_});
  setMoneyBox(currencyGroup_);
  add({currencyGroup_, freeLabel_});
}

void VideoOfferBankRenderer::updateSize() {
  BaseBuyCurrencyRenderer::updateSize();
  const bool isTall = hasTallLetters();
  const bool isSmall = this->isSmall();
  currencyText_->setText(getLocale(isSmall ? "bank.videoChips.text_small" : "bank.videoChips.text"));
  currencyLabel_->setFont((isSmall ? Fonts::FONT_15b : Fonts::FONT_18b).name());
  setLine(*currencyGroup_, isSmall, isTall ? -2 : 3, 3);
  currencyGroup_->setHeightDp(isSmall ? 52 : 75);
  currencyGroup_->setBottomDp(isSmall ? 19 : 23);
  freeLabel_->setBottomDp((isSmall ? 8 : 10) - (isTall ? 4 : 0));
  currencyImage()->setBottomDp(isSmall ? 59 : 87);
  currencyImage()->setScale(1);
}

void VideoOfferBankRenderer::commitData() {
  BaseBuyCurrencyRenderer::commitData();
  const StockUnitSupersonic& videos = *data().as<SupersonicBankRendererData>()->stock;
  currencyLabel_->setText(amountText(videos.notification()->rewardChips()) + Str::NBSP +
                          (isSmall() ? Str::icon_chips_medium : Str::icon_chips_big).markup());
}

}  // namespace poker
