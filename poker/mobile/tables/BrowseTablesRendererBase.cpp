#include "poker/mobile/tables/BrowseTablesRendererBase.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/controls/List.h"

namespace poker {

void BrowseTablesRendererBase::assemble() {
  ListItemRenderer::assemble();
  background_ = rt::make<ui::Scale9Image>(I::assets->bkg_list());
  selection_ = rt::make<ui::Scale9Image>(I::assets->bkg_listSelector());
  for (const auto& ground : {background_, selection_}) {
    ground->place({.wide = 100, .high = 100});
    addChild(ground);
  }
  selection_->setVisible(false);
  setBackgroundLayer(ui::List::BACK_LAYER_0);
}

void BrowseTablesRendererBase::setBackgroundLayer(int32_t layer) {
  background_->setLayer(layer);
  selection_->setLayer(layer);
}

void BrowseTablesRendererBase::addArrow() {
  const auto arrow = [](rt::Ref<ui::Image>& field, const rt::Ref<ui::SubTexture>& picture) {
    return ui(field, {.right = 7, .centerY = 0}).image(picture).set(&ui::Image::setLayer, ui::List::BACK_LAYER_1);
  };
  add({arrow(arrow_, I::assets->icon_single_arrow()), arrow(dimArrow_, I::assets->icon_single_arrowDis())});
}

void BrowseTablesRendererBase::setIsSelected(bool selected) {
  ListItemRenderer::setIsSelected(selected);
  background_->setVisible(!selected);
  selection_->setVisible(selected);
  if (!arrow_) return;
  arrow_->setVisible(selected);
  dimArrow_->setVisible(!selected);
}

}  // namespace poker
