#include "poker/mobile/controls/buttons/NotifyIndicator.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"

namespace poker {

void NotifyIndicator::assemble() {
  Group::assemble();
  add({
      ui(background_).image(I::assets->asset_event_notify_bkg()),
      ui(label_, {.centerX = -1, .centerY = -1}).font(Fonts::FONT_13b, Fonts::COLOR_WHITE, ui::TextAlign::Center),
  });
}

void NotifyIndicator::setSquare(bool square) {
  if (square_ == square) return;
  square_ = square;
  background_->setTexture(square ? I::assets->asset_event_notifySquare_bkg() : I::assets->asset_event_notify_bkg());
}

void NotifyIndicator::setLayers(int32_t background, int32_t label) {
  background_->setLayer(background);
  label_->setLayer(label);
}

}  // namespace poker
