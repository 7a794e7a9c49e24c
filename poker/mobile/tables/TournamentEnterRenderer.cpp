#include "poker/mobile/tables/TournamentEnterRenderer.h"

#include "core/l10n/Locale.h"
#include "poker/data/config/WeekConfigurationData.h"
#include "poker/mobile/controls/helpers/NumberUtils.h"
#include "poker/mobile/theme/Str.h"
#include "ui/controls/List.h"

namespace poker {

void TournamentEnterRenderer::assemble() {
  BrowseTablesRendererBase::assemble();
  add({
      ui(label_, {.centerX = 0, .centerY = 0}).font(Fonts::FONT_13b).set(&ui::Label::setLayer, ui::List::TEXT_LAYER),
  });
}

void TournamentEnterRenderer::commitData() {
  const auto* price = data().as<RoomPlayPriceVariant>();
  if (!price) return;
  const auto amount = [](double value, uint32_t color, const std::string& icon) {
    return Str::font(NumberUtils::shorten(value), Fonts::FONT_15b, color) + " " + icon;
  };
  label_->setText(
      core::getLocale("lobby.bank.variant_button",
                      amount(price->value(), Fonts::COLOR_YELLOW, Str::icon_chipsBlue_medium.beside(Fonts::FONT_15b)),
                      amount(price->costValue(), Fonts::COLOR_WHITE,
                             Str::getCurrencyMediumIcon(price->costCurrency(), Fonts::FONT_15b))));
}

}  // namespace poker
