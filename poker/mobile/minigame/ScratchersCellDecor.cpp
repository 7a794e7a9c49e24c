#include "poker/mobile/minigame/ScratchersCellDecor.h"

#include "poker/mobile/I.h"
#include "poker/mobile/minigame/ScratchersColors.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void ScratchersCellDecor::assemble() {
  constexpr int32_t SIZE = 8;
  Group::assemble();
  place({.width = SIZE, .height = SIZE});
  setTouchable(true);
  setLayer(ScratchersLayers::DECOR_LAYER);
  add({ui(cover_, {.width = SIZE, .height = SIZE})
           .add({
               ui(image_, {.wide = 100, .high = 100}),
               ui(muteImage_, {.wide = 100, .high = 100}).set(&ui::Node::setVisible, false),
           })});
}

void ScratchersCellDecor::setType(const std::string& type) {
  image_->setTexture(I::assets->byName("asset_scratchCell_decor" + type));
  muteImage_->setTexture(I::assets->byName("asset_scratchCell_multi" + type));
}

void ScratchersCellDecor::setTicketType(const std::string& type) {
  if (ticketType_ == type) return;
  ticketType_ = type;
  resetTrack();
  image_->setMultiplyColor(ScratchersColors::tint(type, ScratchersColors::CELL));
}

void ScratchersCellDecor::fingerMove(const rt::Point& at) {
  if (!getNodeUnderMouse(static_cast<int32_t>(at.x), static_cast<int32_t>(at.y))) return;
  const rt::Point place = {(at.x - xGlobal()) / width(), (at.y - yGlobal()) / height()};
  if (last_) cover_->clearTrack(*last_, place, 1, ScratchableGroup::Dust::None);
  last_ = place;
}

}  // namespace poker
