#include "poker/mobile/table/scene/CroupierSwapMiracle.h"

#include "poker/mobile/resources/playSound.h"
#include "ui/core/AssetManager.h"
#include "ui/core/SoundManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void CroupierSwapMiracle::assemble() {
  Group::assemble();
  place({.width = 49, .height = 49});
}

void CroupierSwapMiracle::start(bool bells) {
  if (snowman_) return;
  addChild(ui(snowman_));
  snowman_->avatarImage()->setTexture(ui::ZeltoUI::instance->assetManager()->getTexture("ny_snowman"));
  if (bells) playSound(Sounds::NY_BELLS, true);
}

void CroupierSwapMiracle::destroy() {
  if (!snowman_) return;
  ui::ZeltoUI::instance->soundManager()->stopSound(Sounds::NY_BELLS);
  std::exchange(snowman_, nullptr)->removeFromParent();
}

}  // namespace poker
