#include "poker/mobile/controls/header/LobbyBankPanel.h"

#include "core/l10n/TextUtil.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/controls/header/LobbyLayers.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/show/Bank.h"
#include "poker/mobile/theme/Str.h"

namespace poker {

// ---- LobbyBankPanelBase

void LobbyBankPanelBase::assemble() {
  Group::assemble();
  setTouchable(true);
  setStatName("bank");
  for (rt::Ref<ui::Label>* label : {&chipsLabel_, &respectsLabel_, &coinsLabel_}) {
    ui(*label).font(Fonts::FONT_12b).set(&ui::Label::setLayer, LobbyLayers::TEXT_LAYER);
  }
}

void LobbyBankPanelBase::setCurrency(double chips, double respects, double coins) {
  chipsLabel_->setText(textOf(chips, MoneyType::CHIPS));
  respectsLabel_->setText(textOf(respects, MoneyType::RESPECTS));
  coinsLabel_->setText(textOf(coins, MoneyType::COINS));
}

void LobbyBankPanelBase::setTextLayer(int32_t layer) {
  for (const auto& label : {chipsLabel_, respectsLabel_, coinsLabel_}) label->setLayer(layer);
}

std::string LobbyBankPanelBase::textOf(double amount, int32_t currency) const {
  return Str::smallPrice(amount, currency);
}

void LobbyBankPanelBase::touchEnd(bool inside) {
  Group::touchEnd(inside);
  I::addActivity(statName());
  I::view->show(ShowBank{});
}

// ---- LobbyBankPanel

void LobbyBankPanel::assemble() {
  LobbyBankPanelBase::assemble();
  place({.width = 180, .height = 60});
  add({
      ui(div_, {.left = 0, .centerY = 0}).image(I::assets->topPanel_avatar_div()),
      ui(chipsLabel_, {.left = 12, .top = 6}),
      ui(respectsLabel_, {.left = 12, .top = 22}),
      ui(coinsLabel_, {.left = 12, .top = 38}),
  });
}

void LobbyBankPanel::touchEnd(bool inside) {
  if (showBankOnTouch) LobbyBankPanelBase::touchEnd(inside);
}

// ---- LobbyBankPanelNew

void LobbyBankPanelNew::assemble() {
  LobbyBankPanelBase::assemble();
  place({.right = 6, .width = 114, .height = 61});
  setPaddingTopDp(4);
  const Assets& assets = *I::assets;
  const auto badge = [](rt::Ref<ui::Image>& image, const rt::Ref<ui::SubTexture>& texture, const ui::Box& box) {
    return ui(image, box).image(texture).set(&ui::Image::setLayer, LobbyLayers::OVER_LAYER);
  };
  add({
      ui<ui::Image>({.left = 0, .top = 1})
          .image(assets.topPanel_bankBkg())
          .set(&ui::Image::setLayer, LobbyLayers::BACK_LAYER_1),
      ui(chipsLabel_, {.left = 7, .top = 4}),
      ui(respectsLabel_, {.left = 7, .top = 19}),
      ui(coinsLabel_, {.left = 7, .top = 34}),
      ui(iconPlus_, {.top = 16, .right = 4})
          .add({
              ui<ui::Image>()
                  .image(assets.button_currencyField_up())
                  .set(&ui::Image::setLayer, LobbyLayers::BACK_LAYER_2),
              ui<ui::Image>({.centerX = 0, .centerY = -1})
                  .image(assets.icon_button_add())
                  .set(&ui::Image::setLayer, LobbyLayers::BACK_LAYER_3),
          }),
      badge(logoFirstPay_, assets.topPanel_bankFirstpay(), {.top = 6, .right = 1}),
      badge(backX_, assets.topPanel_offerBkg(), {.top = 14, .right = 3, .width = 34, .height = 24})
          .set(&ui::Image::setLayer, LobbyLayers::BACK_LAYER_3),
      badge(logoX2_, assets.topPanel_x2(), {.top = 16, .right = 5}),
      badge(logoX3_, assets.topPanel_x3(), {.top = 16, .right = 5}),
  });
  hideBadges();
}

std::string LobbyBankPanelNew::textOf(double amount, int32_t currency) const {
  constexpr double LONGEST = 100000;
  static const core::ExponentFormatter SHORT = core::ExponentFormatter::formatBase();
  if (amount <= LONGEST) return LobbyBankPanelBase::textOf(amount, currency);
  return Str::smallText(core::TextUtil::exponentFormat(amount, SHORT), currency);
}

void LobbyBankPanelNew::hideBadges() {
  iconPlus_->setVisible(true);
  for (const auto& image : {logoFirstPay_, backX_, logoX2_, logoX3_}) image->setVisible(false);
}

void LobbyBankPanelNew::showFirstPay() {
  hideBadges();
  iconPlus_->setVisible(false);
  logoFirstPay_->setVisible(true);
}

void LobbyBankPanelNew::showXAction(int32_t multiplier) {
  hideBadges();
  iconPlus_->setVisible(false);
  backX_->setVisible(true);
  (multiplier == 3 ? logoX3_ : logoX2_)->setVisible(true);
}

}  // namespace poker
