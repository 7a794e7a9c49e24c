#include "poker/mobile/popups/MoneyRewardPopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/helpers/lineStart.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void MoneyRewardPopup::assemble() {
  constexpr int32_t TEXT_LEFT = 174;
  constexpr int32_t TEXT_WIDTH = 210;
  constexpr int32_t PLATE = 120;
  BandPopup::assemble();
  setBand(424, 143);
  rt::Ref<ui::Button> take;
  add({
      prizeStage().add({ui(icon_, {.left = 23, .top = 6})}),
      ui(mainLabel_, {.left = TEXT_LEFT, .top = 20, .width = TEXT_WIDTH}).font(Fonts::FONT_13).multiline(),
      ui(infoLabel_, {.left = TEXT_LEFT, .top = 68, .width = TEXT_WIDTH})
          .font(Fonts::FONT_12, Fonts::COLOR_GRAY_2, lineStart()),
      ui<ui::Group>(
          {.left = TEXT_LEFT + (readsFromTheRight() ? TEXT_WIDTH - PLATE : 0), .top = 87, .width = PLATE, .height = 26})
          .set(&ui::Group::setBackgroundSkin, rt::make<ui::Scale3ImageHor>(I::assets->bar_tablePot_bg()))
          .add({ui(rewardLabel_, {.centerX = 0, .centerY = 0}).font(Fonts::FONT_13)}),
      mainButton(take)
          .look(ComponentNames::mainButton())
          .set(&ui::Button::setLabel, Str::mainCaption(core::getLocale("ui.MoneyRewardPopup.take")))
          .statName("reward")
          .click(this, &MoneyRewardPopup::close),
  });
}

void MoneyRewardPopup::init(const ShowMoneyReward& request) {
  const bool isPresent = request.type == ShowMoneyReward::TYPE_RETURN_GIFT;
  setTitle(core::getLocale(isPresent ? core::textKey("personal_gift") : core::textKey("victory")));
  icon_->setTexture(request.picture ? request.picture
                    : isPresent     ? I::assets->asset_present()
                                    : I::assets->asset_cupWin());
  mainLabel_->setText(request.text.empty() ? core::getLocale("lobby.popup.money_reward.text") : request.text);
  infoLabel_->setText(
      core::getLocale(isPresent ? core::textKey("lobby.popup.take_present") : core::textKey("lobby.popup.your_win")));
  rewardLabel_->setText(Str::chips(request.chips));
}

}  // namespace poker
