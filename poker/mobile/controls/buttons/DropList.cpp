#include "poker/mobile/controls/buttons/DropList.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "runtime/Members.h"
#include "ui/scene/Scale3ImageHor.h"

namespace poker {

void DropList::assemble() {
  BaseDropList::assemble();
  const Assets& assets = *I::assets;
  setWidthDp(208);
  ui::Button& button = *this->button();
  button.setUpSkin(rt::make<ui::Scale3ImageHor>(assets.button_tableGlass_up()));
  button.setDownSkin(rt::make<ui::Scale3ImageHor>(assets.button_tableGlass_selectedUp()));
  auto pale = rt::make<ui::Scale3ImageHor>(assets.button_tableGlass_up());
  pale->setAlpha(0.3);
  button.setDisabledSkin(pale);
  button.setUpTextFormat(rt::make<ui::ZeltoTextFormat>(Fonts::FONT_13b));
  button.setPaddingLeftDp(16);
  button.setPaddingRightDp(16);
  button.setVerticalAlign(ui::Align::Middle);
  button.labelDisplay()->hasHorizontalCenter = false;
  button.labelDisplay()->setLeft(0);
  button.iconContainer()->hasHorizontalCenter = false;
  button.iconContainer()->setRight(0);

  setItemRendererType(&DropListItemRenderer::classOf());
  setListSkin(rt::make<ui::Scale9ImageTiled>(assets.dropListBg()));
  setListOffsetY(0);
  setListHorGapDp(2);
  setListVerGapDp(1);
  setItemHeightDp(33);
  setSingleSideIcon(rt::make<ui::Image>(assets.dropList_iconBtm()));
  setDoubleSideIcon(rt::make<ui::Image>(assets.dropList_iconBtmTop()));
}

void DropList::setIsEnabled(bool enabled) {
  BaseDropList::setIsEnabled(enabled);
  button()->iconContainer()->setAlpha(enabled ? 1 : 0.2);
}

// ---- DropListItemRenderer

void DropListItemRenderer::assemble() {
  ListItemRenderer::assemble();
  place({.width = 100, .height = 33});
  setPaddingLeftDp(8);
  setPaddingRightDp(8);
  add({
      ui(divider_, {.top = 0, .wide = 100}).set(&ui::DisplayObject::setLayer, ui::List::BACK_LAYER_1),
      ui(label_, {.left = 10, .centerY = 0, .wide = 100})
          .font(Fonts::FONT_12b)
          .set(&ui::DisplayObject::setLayer, ui::List::TEXT_LAYER),
  });
}

void DropListItemRenderer::commitData() {
  const auto* named = dynamic_cast<const ui::IDropListItemData*>(data().object());
  label_->setText(named ? named->label() : rt::member(data(), "name").value_or(data()).toText());
}

void DropListItemRenderer::updateState(int32_t index, int32_t selectedIndex) {
  label_->setVisible(selectedIndex < 0 || index != selectedIndex);
  divider_->setVisible(index != 0 && (selectedIndex < 0 || index != selectedIndex + 1));
}

}  // namespace poker
