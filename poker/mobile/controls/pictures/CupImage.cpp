#include "poker/mobile/controls/pictures/CupImage.h"

#include "poker/data/room/RoomPrototypeType.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void CupImage::describe(rt::Members<CupImage>& members) {
  members.property<&CupImage::growth, &CupImage::setGrowth>("growth");
}

void CupImage::assemble() {
  Group::assemble();
  setSizeDp(WIDTH, HEIGHT);
  add({ui(cupImage_, {.centerX = 0, .centerY = 0}), ui(typeImage_, {.right = 0, .bottom = 0})});
  showCup();
}

void CupImage::setTournamentType(int32_t type) {
  tournamentType_ = type;
  showCup();
}

void CupImage::setWin(bool win) {
  win_ = win;
  showCup();
}

void CupImage::showCup() {
  const Assets& assets = *I::assets;
  cupImage_->setTexture(win_ ? assets.asset_cupWin() : assets.asset_cupLost());
  rt::Ref<ui::SubTexture> type;
  if (tournamentType_ == RoomPrototypeType::WEEK) {
    type = win_ ? assets.asset_cupWin_weekly() : assets.asset_cupLost_weekly();
  } else if (tournamentType_ == RoomPrototypeType::SITNGO) {
    type = win_ ? assets.asset_cupWin_sng() : assets.asset_cupLost_sng();
  }
  typeImage_->setTexture(type);
}

}  // namespace poker
