#include "poker/mobile/tables/TypeGroupRenderer.h"

#include "poker/mobile/tables/RoomUtils.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/List.h"

namespace poker {

void TypeGroupRenderer::assemble() {
  BrowseTablesRendererBase::assemble();
  add({
      ui(label_, {.left = 12, .centerY = 0})
          .font(Fonts::FONT_13b)
          .multiline()
          .set(&ui::Label::setLayer, ui::List::TEXT_LAYER),
  });
  addArrow();
  setIsSelected(false);
}

void TypeGroupRenderer::setIsSelected(bool selected) {
  BrowseTablesRendererBase::setIsSelected(selected);
  label_->setFont(Fonts::FONT_13b, selected ? Fonts::COLOR_YELLOW : Fonts::COLOR_WHITE);
}

void TypeGroupRenderer::showText() {
  const auto* game = data().as<TypeGroupData>();
  if (game) label_->setText(game->gameName + "\n" + game->pokerName);
}

}  // namespace poker
