#include "poker/mobile/profile/ProfileTab.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/pictures/LoadingClip.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

rt::Ref<ui::Node> profileWell(int32_t inset) {
  constexpr int32_t UNDER_TABS = 7;
  rt::Ref<ui::Scale9ImageTiled> well = rt::make<ui::Scale9ImageTiled>(I::assets->bkg_content());
  well->place({.left = -inset, .top = -inset, .right = UNDER_TABS - inset, .bottom = -inset});
  return well;
}

void ProfileTab::assemble() {
  constexpr int32_t PADDING = 5;
  Group::assemble();
  place({.wide = 100, .high = 100, .padding = PADDING});
  loadingClip_ = ui<LoadingClip>({.centerX = 0, .centerY = 0});
  add({
      profileWell(PADDING),
      ui(list_, {.left = 0, .right = 4, .high = 100}),
      ui(nothing_, {.centerX = 0, .centerY = 0, .gap = 12, .align = ui::Align::Center})
          .set(&ui::Node::setVisible, false)
          .add({ui(nothingToDisplayLabel_).font(Fonts::FONT_13)}),
      loadingClip_,
  });
}

std::string ProfileTab::emptyText() const { return core::getLocale(emptyText_); }

void ProfileTab::onAddToStage() {
  Group::onAddToStage();
  list_->stopScrolling(true);
  list_->scrollToStart();
}

void ProfileTab::setRows(ui::ListCollection::Items rows, Rows former) {
  loadingClip_->setVisible(false);
  nothingToDisplayLabel_->setText(emptyText());
  nothing_->setVisible(rows.empty());
  if (list_->dataProvider() && former == Rows::Kept) {
    list_->dataProvider()->update(std::move(rows));
  } else {
    list_->setDataProvider(rt::make<ui::ListCollection>(std::move(rows)));
  }
}

}  // namespace poker
