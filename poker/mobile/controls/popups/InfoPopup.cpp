#include "poker/mobile/controls/popups/InfoPopup.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/Scale9Image.h"
#include "ui/text/Label.h"

namespace poker {

void InfoPopup::assemble() {
  Popup::assemble();
  place({.minHeight = 40});
  setPaddingTopDp(14);
  setPaddingLeftDp(20);
  setPaddingRightDp(20);
  setPaddingBottomDp(20);
  setBackgroundSkin(rt::make<ui::Scale9ImageTiled>(I::assets->bkg_simplePopup()));
}

void InfoPopup::addText(const std::string& text, int32_t width) {
  if (!lines_) add({ui(lines_, {.gap = 4})});
  lines_->add({ui<ui::Label>({.width = width}).font(Fonts::FONT_13).multiline().set(&ui::Label::setText, text)});
}

}  // namespace poker
