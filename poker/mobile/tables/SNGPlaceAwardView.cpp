#include "poker/mobile/tables/SNGPlaceAwardView.h"

#include <cmath>

#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"
#include "ui/text/Label.h"

namespace poker {

SNGPlaceAwardView::SNGPlaceAwardView(const SitngoTablePrototypeData& group, int32_t place, double cupScale)
    : place_(place), award_(std::ceil(group.awardValues().at(static_cast<size_t>(place - 1)))), cupScale_(cupScale) {}

void SNGPlaceAwardView::assemble() {
  HGroup::assemble();
  constexpr int32_t GAP = 8;
  setVerticalAlign(ui::Align::Middle);
  setGapDp(GAP);
  const Assets& assets = *I::assets;
  const rt::Ref<ui::SubTexture> cup = place_ == 1   ? assets.asset_prize_1()
                                      : place_ == 2 ? assets.asset_prize_2()
                                                    : assets.asset_prize_3();
  const std::string amount = Str::font(core::TextUtil::currencyFormat(award_), Fonts::FONT_18b, Fonts::COLOR_YELLOW);
  rt::Ref<ui::Label> label = ui<ui::Label>().font(Fonts::FONT_12, Fonts::COLOR_GRAY_2);
  label->setText(core::getLocale("tournament.sng.placeLabel") + Str::NBSP + Str::NBSP + amount + Str::NBSP +
                 Str::icon_chips_big.beside(Fonts::FONT_18b));
  const rt::Ref<ui::Image> picture = ui<ui::Image>().image(cup);
  picture->setScale(cupScale_);
  add({picture, label});
}

}  // namespace poker
