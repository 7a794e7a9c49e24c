#include "poker/mobile/lobby/header/LevelBarWidgetNew.h"

#include "poker/mobile/I.h"
#include "poker/mobile/controls/avatar/LevelBarWidget.h"
#include "poker/mobile/controls/header/LobbyLayers.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void LevelBarWidgetNew::assemble() {
  HGroup::assemble();
  place({.width = 98, .height = 18, .gap = 4, .valign = ui::Align::Middle});
  auto ground = rt::make<ui::Scale3ImageHor>(I::assets->bar_lvl_bkg());
  auto fill = rt::make<ui::Scale3ImageHor>(I::assets->bar_lvl_fill());
  ground->setLayer(LobbyLayers::TEXT_LAYER);
  fill->setLayer(LobbyLayers::OVER_LAYER);
  add({
      ui(levelLabel_).font(Fonts::FONT_15b_light_blue).set(&ui::Label::setLayer, LobbyLayers::TEXT_LAYER),
      ui(progressBar_, {.width = 66})
          .set(&ui::Group::setBackgroundSkin, ground)
          .set(&ui::BaseProgressBar::setFillSkin, fill),
  });
  levelLabel_->setPaddingLeftDp(3);
}

void LevelBarWidgetNew::setUser(const rt::Ref<PokerUser>& user) {
  LevelBarWidget::show(*user, *levelLabel_, *progressBar_);
}

}  // namespace poker
