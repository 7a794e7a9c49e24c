#include "poker/mobile/tables/WKResultPopup.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"
#include "poker/core/account/Notifications_.h"
#include "poker/core/service/Service.h"
#include "poker/data/room/RoomPrototypeType.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"

namespace poker {

void WKResultPopup::assemble() {
  TournamentResultPopup::assemble();
  const auto reward = [](rt::Ref<ui::Label>& field) { return ui(field).font(Fonts::FONT_18b); };
  add({
      ui(rewardGroup_, beside(66)).add({reward(coinsLabel_), reward(chipsLabel_), reward(respectsLabel_)}),
      mainButton(button_).statName("weekly_result").click(this, &WKResultPopup::onCloseButtonClick),
  });
}

void WKResultPopup::init(const ShowWKResult& record) {
  result_ = record.result;
  const bool isWinner = !result_->rewards()->getAll().empty();
  setTitle(core::getLocale("game.wk_room_title"));
  showCup(RoomPrototypeType::WEEK, isWinner);
  placeWords(isWinner ? 14 : ALONE);
  setPlace(core::getLocale("lobby.wkResult.popup.takePlace"),
           core::getLocale("lobby.wkResult.popup.place", core::TextUtil::currencyFormat(result_->place())));
  stateTitle_->setText(
      core::getLocale(isWinner ? core::textKey("WKResultPopup.text") : core::textKey("WKResultPopup.text.lose")));
  button_->setName(isWinner ? ComponentNames::BUTTON_BLUE_WIDE : ComponentNames::BUTTON_GRAY_WIDE);
  button_->setLabel(Str::mainCaption(core::getLocale(isWinner ? core::textKey("lobby.wkResult.popup.button_blue")
                                                              : core::textKey("lobby.wkResult.popup.button_gray"))));
  rewardGroup_->setIncludeAndVisible(isWinner);
  showReward(*coinsLabel_, MoneyType::COINS);
  showReward(*chipsLabel_, MoneyType::CHIPS);
  showReward(*respectsLabel_, MoneyType::RESPECTS);
}

void WKResultPopup::showReward(ui::Label& label, int32_t currency) {
  const auto rewards = result_->rewards()->getAll();
  const auto reward = std::ranges::find(rewards, currency, [](const auto& money) { return money->currency(); });
  label.setIncludeAndVisible(reward != rewards.end());
  if (reward == rewards.end()) return;
  label.setText(core::TextUtil::numberFormat((*reward)->value(), 4, 1, {.countPoint = false, .group = true}) +
                Str::NBSP + Str::getCurrencyBigIcon(currency, Fonts::FONT_18b));
}

void WKResultPopup::onCloseButtonClick() {
  Service::core().notifcations()->removeFromServer({result_->id()});
  TournamentResultPopup::onCloseButtonClick();
}

}  // namespace poker
