#include "poker/mobile/table/scene/GameAvatarSmall.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "runtime/MouseEvent.h"

namespace poker {

void GameAvatarSmall::assemble() {
  AvatarLevel::assemble();
  add({ui(selector_, {.left = -2, .top = -2}).image(I::assets->asset_avatar_small_selector()),
       ui(dealerIcon_, {.left = -7}).image(I::assets->icon_single_dealer())});
  setSelectorVisible(false);
  setDealerIconVisible(false);
}

void GameAvatarSmall::setAlpha(double alpha) {
  AvatarLevel::setAlpha(alpha);
  dealerIcon_->setAlpha(1);
}

void GameAvatarSmall::touchEnd(bool inside) {
  if (!inside || !hasEventListener(rt::MouseEvent::CLICK)) return AvatarLevel::touchEnd(inside);
  dispatch(rt::MouseEvent::CLICK);
}

}  // namespace poker
