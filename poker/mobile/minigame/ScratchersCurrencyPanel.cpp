#include "poker/mobile/minigame/ScratchersCurrencyPanel.h"

#include "poker/data/money/UserMoneyData.h"
#include "poker/events/UserMoneyDataEvent.h"
#include "poker/mobile/I.h"
#include "poker/mobile/minigame/ScratchersColors.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void ScratchersCurrencyPanel::assemble() {
  Group::assemble();
  place({.width = 146, .height = 63});
  add({
      ui<ui::Scale3ImageHorMirror>({.width = 116, .height = 50}).image(I::assets->asset_scratchCurrBkg()),
      ui(currencyPanel_, {.top = -5, .width = 116, .height = 50}),
  });
  currencyPanel_->div()->setVisible(false);
  currencyPanel_->setTextLayer(ScratchersLayers::TEXT_LAYER);
}

void ScratchersCurrencyPanel::setUser(const rt::Ref<PokerUser>& user) {
  if (user_ || !user) return;
  user_ = user;
  whileOnStage(user->money(), UserMoneyDataEvent::MONEY_CHANGE, this, &ScratchersCurrencyPanel::showMoney);
}

void ScratchersCurrencyPanel::showMoney() {
  const UserMoneyData& money = *user_->money();
  currencyPanel_->setCurrency(money.chips(), money.respects(), money.coins());
}

}  // namespace poker
