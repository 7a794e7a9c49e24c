#include "poker/mobile/table/panels/nRoundsWait.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"
#include "poker/data/content/IStockTournamentEntryPoint.h"
#include "poker/data/money/MoneyCollectionData.h"
#include "poker/data/stock/ITournamentPromotions.h"
#include "poker/data/table/NRoundsTablePrototypeData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/isLumzo.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/table/scene/GameBackground.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/VGroup.h"
#include "ui/text/ColorUtils.h"

namespace poker {

namespace {

constexpr int32_t WIDTH_FIRST = 260;
constexpr int32_t WIDTH_LATER = 280;

}  // namespace

void nRoundsWait::assemble() {
  Group::assemble();
  place({.width = WIDTH_FIRST, .minHeight = 85, .padding = 10});
  bgImage_ = rt::make<ui::Scale9Image>(I::assets->table_waitBkg());
  setBackgroundSkin(bgImage_);
  add({ui<ui::VGroup>({.centerX = 0, .centerY = 0, .wide = 100, .gap = 8, .align = ui::Align::Center})
           .add({
               ui(topLabel_, {.maxWidth = WIDTH_FIRST - 20}),
               ui(bottomLabel_, {.maxWidth = WIDTH_LATER - 20})
                   .font(Fonts::FONT_12, Fonts::COLOR_WHITE, ui::TextAlign::Center)
                   .multiline(),
               ui(toLobbyButton_)
                   .look(ComponentNames::BUTTON_GRAY_WIDE)
                   .text("ui.nRoundsWait.toLobbyButton")
                   .statName("to_lobby"),
           })});
  setVisible(false);
}

void nRoundsWait::init(const rt::Ref<TableData>& table) {
  table_ = table;
  const auto* ladder = dynamic_cast<NRoundsTablePrototypeData*>(table ? table->proto() : nullptr);
  if (!ladder) return;
  constexpr int32_t BLUE_CLOTH = 0x5573C0;
  constexpr uint32_t BLUE_TINT = 0x9FF646;
  const int32_t cloth = ladder->mobileTableColor();
  const auto& kings = GameBackground::HILL_KING_COLORS;
  const bool isBlue =
      !isLumzo && (cloth == BLUE_CLOTH || std::ranges::find(kings, static_cast<uint32_t>(cloth)) != kings.end());
  bgImage_->setTexture(isBlue ? I::assets->table_waitBkgBlue() : I::assets->table_waitBkg());
  bgImage_->clearMultiplyColor();
  if (isBlue) bgImage_->setMultiplyColor(ui::ColorUtils::uintToVector(BLUE_TINT));
  if (ladder->isDownshiftAvailable()) return showPromotion(*ladder);
  topLabel_->setIncludeAndVisible(true);
  ladder->round() <= 1 ? showFirstRound(*ladder) : showRound(*ladder);
}

void nRoundsWait::showPromotion(const NRoundsTablePrototypeData& ladder) {
  const auto* promotion = table_->ask<ITournamentPromotions>().getTournamentEntryPoint(ladder.ident());
  if (!promotion) return;
  bottomLabel_->setText(promotion->content()->getLocalization("table_wait_label", ladder.minStartPlayers()));
  topLabel_->setIncludeAndVisible(false);
  toLobbyButton_->setIncludeAndVisible(false);
  bottomLabel_->setIncludeAndVisible(true);
}

void nRoundsWait::showFirstRound(const NRoundsTablePrototypeData& ladder) {
  setWidthDp(WIDTH_FIRST);
  topLabel_->setFont(Fonts::FONT_12, Fonts::COLOR_WHITE, ui::TextAlign::Center);
  topLabel_->setMultiline(true);
  topLabel_->setText(
      core::getLocale("nRounds.wait_popup.wait_players", ladder.minStartPlayers() - table_->playersCount()));
  toLobbyButton_->setIncludeAndVisible(true);
  bottomLabel_->setIncludeAndVisible(false);
}

void nRoundsWait::showRound(const NRoundsTablePrototypeData& ladder) {
  setWidthDp(WIDTH_LATER);
  topLabel_->setFont(Fonts::FONT_12b);
  topLabel_->setMultiline(false);
  topLabel_->setText(
      Str::font(core::getLocale("nRounds.wait_popup.win_" + std::to_string(ladder.round() - 1)), Fonts::FONT_12b));
  std::vector<rt::Value> places;
  for (const auto& award : ladder.awards()) {
    const auto& money = award->money();
    const double amount = money && !money->getAll().empty() ? money->getAll().front()->value() : 0;
    if (amount == 0) continue;
    places.emplace_back(Str::font(core::TextUtil::currencyFormat(amount), Fonts::FONT_15b, Fonts::COLOR_YELLOW) +
                        Str::NBSP + Str::icon_chips_medium.markup());
  }
  if (!places.empty()) {
    const std::string key = "nRounds.wait_popup.win_award_next1_" + std::to_string(places.size());
    bottomLabel_->setText(core::Locale::getLocale(key, places));
  }
  toLobbyButton_->setIncludeAndVisible(false);
  bottomLabel_->setIncludeAndVisible(true);
}

}  // namespace poker
