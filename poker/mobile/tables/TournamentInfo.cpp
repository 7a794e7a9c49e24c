#include "poker/mobile/tables/TournamentInfo.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

void TournamentInfo::assemble() {
  Popup::assemble();
  setWidthDp(460);
  setPaddingTopDp(14);
  setPaddingLeftDp(20);
  setPaddingRightDp(20);
  setPaddingBottomDp(30);
  setBackgroundSkin(rt::make<ui::Scale9ImageTiled>(I::assets->bkg_simplePopup()));
  content_ = rt::make<ui::VGroup>();
  add({content_});
}

void TournamentInfo::init() {
  constexpr int32_t LINE_WIDTH = 380;
  for (const char* rule :
       {core::textKey("top.tournament.weekly.rules.1"), core::textKey("top.tournament.weekly.rules.2"),
        core::textKey("top.tournament.weekly.rules.3"), core::textKey("top.tournament.weekly.rules.4")}) {
    const rt::Ref<ui::Label> label =
        ui<ui::Label>({.width = LINE_WIDTH}).font(Fonts::FONT_11.name()).set(&ui::Label::setMultiline, true).text(rule);
    content_->add(
        {ui<ui::HGroup>({.gap = 1}).add({ui<ui::Image>().image(I::assets->asset_bullet_arrowSmall()), label})});
  }
}

}  // namespace poker
