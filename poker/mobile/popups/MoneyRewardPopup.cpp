#include "poker/mobile/popups/MoneyRewardPopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

void MoneyRewardPopup::assemble() {
  MobilePopup::assemble();
  constexpr int32_t TEXT_LEFT = 174;
  showDarkModal = true;
  setSizeDp(421, 256);
  setPaddingBottomDp(0);
  const Assets& assets = *I::assets;
  add({
      ui<HorizontalDiv>({.left = -3, .top = 0, .right = -3}),
      ui<ui::Image>({.left = -2, .top = 2, .width = 170, .height = 138})
          .image(assets.asset_subOfferBkg_light())
          .set(&ui::Image::setAlpha, 0.6),
      ui(icon_, {.left = 20, .top = 8}),
      ui(mainLabel_, {.left = TEXT_LEFT, .top = 20, .width = 210})
          .font(Fonts::FONT_13.name())
          .set(&ui::Label::setMultiline, true),
      ui(infoLabel_, {.left = TEXT_LEFT, .top = 68}).font(Fonts::FONT_12.name(), Fonts::COLOR_GRAY_2),
      ui<ui::Group>({.left = TEXT_LEFT, .top = 87, .width = 118, .height = 25})
          .set(&ui::Group::setBackgroundSkin, rt::make<ui::Scale9ImageTiled>(assets.bkg_content()))
          .add({ui(rewardLabel_, {.centerX = 0, .centerY = 0}).font(Fonts::FONT_13.name())}),
      ui<HorizontalDiv>({.left = -3, .top = 141, .right = -3}),
      ui<ui::Button>({.top = 151, .centerX = 0, .width = 198})
          .look(ComponentNames::mainButton())
          .set(&ui::Button::setLabel, Str::mainCaption(core::getLocale("ui.MoneyRewardPopup.take")))
          .set(&ui::Button::setStatName, "reward")
          .click(this, &MoneyRewardPopup::close),
  });
}

void MoneyRewardPopup::init(const ShowMoneyReward& request) {
  const bool isPresent = request.type == ShowMoneyReward::TYPE_RETURN_GIFT;
  setTitle(core::getLocale(isPresent ? core::textKey("personal_gift") : core::textKey("victory")));
  icon_->setTexture(request.picture ? request.picture : I::assets->asset_cupWin());
  mainLabel_->setText(request.text.empty() ? core::getLocale("lobby.popup.money_reward.text") : request.text);
  infoLabel_->setText(
      core::getLocale(isPresent ? core::textKey("lobby.popup.take_present") : core::textKey("lobby.popup.your_win")));
  rewardLabel_->setText(Str::chips(request.chips));
}

}  // namespace poker
