#include "poker/mobile/table/scene/CroupierDisplay.h"

#include "poker/data/room/RoomPrototypeType.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/show/Profile.h"
#include "poker/mobile/theme/Fonts.h"

namespace poker {

// ---- CroupierDisplayChips

void CroupierDisplayChips::assemble() {
  Group::assemble();
  add({ui(back_).set(&Chip::setCount, 4), ui(front_).set(&Chip::setCount, 3)});
}

void CroupierDisplayChips::setSide(int32_t side) {
  if (side_ == side) return;
  side_ = side;
  const bool isLeft = side == SIDE_LEFT;
  back_->place({.left = isLeft ? -2 : 13, .top = -4});
  front_->place({.left = isLeft ? 10 : 1, .top = 7});
}

void CroupierDisplayChips::setType(int32_t type) {
  back_->setGameType(type);
  front_->setGameType(type);
}

// ---- CroupierDisplay

void CroupierDisplay::assemble() {
  Group::assemble();
  constexpr int32_t SIDE = BaseAvatar::BORDER_SMALL_DP;
  setTouchable(true);
  place({.width = SIDE, .height = SIDE});
  add({ui(leftChips_, {.left = -37, .top = 21}), ui(rightChips_, {.left = SIDE + 6, .top = 21}), ui(avatar_),
       ui(swapMiracle_),
       ui(respectTarget_, {.centerX = 0, .centerY = 0}).image(I::assets->asset_avatar_small_selector()),
       ui(label_, {.centerX = 0, .centerY = 32}).font(Fonts::FONT_11)});
  leftChips_->setSide(CroupierDisplayChips::SIDE_LEFT);
  rightChips_->setSide(CroupierDisplayChips::SIDE_RIGHT);
  respectTarget_->setVisible(false);
  setCroupier(nullptr);
}

void CroupierDisplay::setCroupier(const rt::Ref<PokerUser>& user) {
  avatar_->setUser(user);
  setVisible(user != nullptr);
  setTouchable(user != nullptr);
}

void CroupierDisplay::showNYAvatar(bool isOn, bool silent) {
  if (isOn) {
    swapMiracle_->start(!silent);
  } else {
    swapMiracle_->destroy();
  }
}

void CroupierDisplay::setGameType(int32_t type) {
  label_->setText(ui::localized(type == RoomPrototypeType::WEEK ? "gameTable_WKcroupierDisplay_label"
                                                                : "gameTable_croupierDisplay_label"));
  leftChips_->setType(type);
  rightChips_->setType(type);
}

void CroupierDisplay::touchEnd(bool inside) {
  Group::touchEnd(inside);
  if (!inside || !croupier()) return;
  if (!croupier()->isGod()) {
    dispatch(rt::Event::OPEN);
  } else if (I::view) {
    I::view->show(ShowProfile{.user = croupier()});
  }
}

}  // namespace poker
