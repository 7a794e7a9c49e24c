#include "poker/mobile/profile/ProfileTab.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/pictures/LoadingClip.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

void ProfileTab::assemble() {
  Group::assemble();
  place({.wide = 100, .high = 100, .padding = 5});
  setBackgroundSkin(rt::make<ui::Scale9ImageTiled>(I::assets->bkg_content()));
  loadingClip_ = ui<LoadingClip>({.centerX = 0, .centerY = 0});
  add({
      ui(list_, {.wide = 100, .high = 100}),
      ui(nothingToDisplayLabel_, {.centerX = 0, .centerY = 0})
          .font(Fonts::FONT_13, Fonts::COLOR_GRAY)
          .set(&ui::Label::setVisible, false),
      loadingClip_,
  });
}

void ProfileTab::onAddToStage() {
  Group::onAddToStage();
  list_->stopScrolling(true);
  list_->scrollToStart();
}

void ProfileTab::setRows(ui::ListCollection::Items rows, Rows former) {
  loadingClip_->setVisible(false);
  nothingToDisplayLabel_->setText(core::getLocale(emptyText_));
  nothingToDisplayLabel_->setVisible(rows.empty());
  if (list_->dataProvider() && former == Rows::Kept) {
    list_->dataProvider()->update(std::move(rows));
  } else {
    list_->setDataProvider(rt::make<ui::ListCollection>(std::move(rows)));
  }
}

}  // namespace poker
