#include "poker/mobile/tables/WKResultPopup.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"
#include "poker/core/account/Notifications_.h"
#include "poker/core/service/Service.h"
#include "poker/data/room/RoomPrototypeType.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"

namespace poker {

void WKResultPopup::assemble() {
  MobilePopup::assemble();
  constexpr int32_t EDGE = 3;
  constexpr int32_t TEXT_LEFT = 184;
  showDarkModal = true;
  setSizeDp(440, 275);
  setPaddingBottomDp(0);
  const rt::Ref<ui::Group> band = ui<ui::Group>({.left = -EDGE, .top = 2, .right = -EDGE, .height = 150})
                                      .add({
                                          ui(light_, {.left = -42, .top = -58, .width = 265, .height = 265})
                                              .image(I::assets->icon_offerNY_starLight())
                                              .set(&ui::Image::setAlpha, 0.8),
                                          ui(icon_, {.left = 27, .top = 10}),
                                      });
  band->setClipContent(true);
  const auto reward = [](rt::Ref<ui::Label>& field) { return ui(field).font(Fonts::FONT_18b.name()); };
  add({
      band,
      ui<HorizontalDiv>({.left = -EDGE, .top = 1, .right = -EDGE}),
      ui(stateTitle_, {.left = TEXT_LEFT, .top = 14}).font(Fonts::FONT_15b.name()),
      ui(mainLabel_, {.left = TEXT_LEFT, .top = 35}).font(Fonts::FONT_18b.name(), Fonts::COLOR_YELLOW),
      ui(rewardGroup_, {.left = TEXT_LEFT, .top = 66})
          .add({reward(coinsLabel_), reward(chipsLabel_), reward(respectsLabel_)}),
      ui<HorizontalDiv>({.left = -EDGE, .top = 153, .right = -EDGE}),
      ui(button_, {.top = 165, .centerX = 0, .width = 198})
          .set(&ui::Button::setStatName, "weekly_result")
          .click(this, &WKResultPopup::onCloseButtonClick),
  });
}

void WKResultPopup::init(const ShowWKResult& record) {
  result_ = record.result;
  const bool isWinner = !result_->rewards()->getAll().empty();
  setTitle(core::getLocale("game.wk_room_title"));
  icon_->setTournamentType(RoomPrototypeType::WEEK);
  icon_->setWin(isWinner);
  light_->setVisible(isWinner);
  mainLabel_->setText(Str::font(core::getLocale("lobby.wkResult.popup.takePlace"), Fonts::FONT_12, Fonts::COLOR_WHITE) +
                      Str::NBSP +
                      core::getLocale("lobby.wkResult.popup.place", core::TextUtil::currencyFormat(result_->place())));
  stateTitle_->setText(
      core::getLocale(isWinner ? core::textKey("WKResultPopup.text") : core::textKey("WKResultPopup.text.lose")));
  button_->setName(isWinner ? ComponentNames::BUTTON_BLUE_WIDE : ComponentNames::BUTTON_GRAY_WIDE);
  button_->setLabel(core::getLocale(isWinner ? core::textKey("lobby.wkResult.popup.button_blue")
                                             : core::textKey("lobby.wkResult.popup.button_gray")));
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
                Str::NBSP + Str::getCurrencyBigIcon(currency));
}

void WKResultPopup::onCloseButtonClick() {
  Service::core().notifcations()->removeFromServer({result_->id()});
  MobilePopup::onCloseButtonClick();
}

}  // namespace poker
