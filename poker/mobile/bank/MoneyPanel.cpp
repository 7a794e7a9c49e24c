#include "poker/mobile/bank/MoneyPanel.h"

#include "core/l10n/TextUtil.h"
#include "device/modules/PlayMoney.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void MoneyPanel::assemble() {
  Group::assemble();
  constexpr int32_t MARGIN = 12;
  const bool takesPlayMoney = device::PlayMoney::mode != device::PlayMoney::Mode::Closed;
  setBackgroundSkin(rt::make<ui::Scale3ImageHor>(I::assets->asset_currancyBkg()));
  const auto amount = [this](rt::Ref<ui::Label>& field, uint32_t color) {
    return ui(field).font(Fonts::FONT_14b, color);
  };
  add({
      ui<ui::Label>({.left = MARGIN, .centerY = 0})
          .font(Fonts::FONT_12, Fonts::COLOR_GRAY_2)
          .text(takesPlayMoney ? "ui.MoneyPanel.playMoney" : "ui.MoneyPanel.caption"),
      ui<ui::HGroup>({.right = MARGIN, .centerY = 0, .gap = 18, .valign = ui::Align::Middle})
          .add({
              amount(chipsRenderer_, Fonts::COLOR_YELLOW),
              amount(respectsRenderer_, Fonts::COLOR_GREEN),
              amount(coinsRenderer_, Fonts::COLOR_WHITE),
          }),
  });
}

void MoneyPanel::setValue(double chips, double respects, double coins) {
  const auto show = [](ui::Label& label, const TextIcon& icon, double amount) {
    label.setText(icon.markup() + " " + core::TextUtil::currencyFormat(amount));
  };
  show(*chipsRenderer_, Str::icon_chips_medium, chips);
  show(*respectsRenderer_, Str::icon_respects_medium, respects);
  show(*coinsRenderer_, Str::icon_coins_medium, coins);
}

}  // namespace poker
