#include "poker/mobile/profile/CollectionPopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "poker/mobile/theme/Str.h"

namespace poker {

void CollectionPopup::assemble() {
  MobilePopup::assemble();
  showDarkModal = true;
  setWidthDp(280);
  setPaddingBottomDp(0);
  add({
      lineAcross(-2),
      Showcase::stage(178, {.top = -54, .centerX = 0}),
      ui(showcase_, {.top = 22, .centerX = 0}),
      ui(quantity_, {.top = 94, .centerX = 54}).font(Fonts::FONT_18b),
      lineAcross(178),
      ui(footer_, {.left = 0, .top = 178, .right = 0})
          .add({
              ui<ui::Button>({.top = 12, .centerX = 0, .width = 188})
                  .look(ComponentNames::mainButton())
                  .set(&ui::Button::setLabel, Str::mainCaption(core::getLocale("ui.CollectionPopup.toCollection")))
                  .statName("collection")
                  .click(this, &CollectionPopup::openCollection),
          }),
  });
}

void CollectionPopup::init(const ShowCollectionElement& request) {
  request_ = request;
  setHeightDp(request.hasWay ? 310 : 250);
  setTitle(request.kind->name());
  showcase_->setUrl(request.kind->getUrl(ImageSizeType::MEDIUM));
  quantity_->setText("x" + std::to_string(request.count));
  quantity_->setVisible(request.count > 1);
  footer_->setIncludeAndVisible(request.hasWay);
}

void CollectionPopup::openCollection() {
  close();
  I::view->show(ShowProfile{.tab = "collections", .data = request_.kind->id()});
}

}  // namespace poker
