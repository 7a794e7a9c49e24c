#include "poker/mobile/table/scene/SitPlaceBuddyAnimation.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void SitPlaceBuddyAnimation::assemble() {
  SeatGlow::assemble();
  place({.wide = 100, .high = 100});
  constexpr double MARGIN = 26;
  glow_ = frame(I::assets->asset_tableAvatar_buddyLight(), 1, MARGIN);
  border_ = frame(I::assets->asset_tableAvatar_buddyBrd(), 1, MARGIN);
}

rt::Ref<ui::BaseTween> SitPlaceBuddyAnimation::createTween(const ui::Completion& completion) {
  glow_->setAlpha(0);
  border_->setAlpha(0);
  return rt::make<ui::ParallelTween>(ui::TweenList{play(*border_, {{150, 375, 0, 1}, {600, 666, 1, 0}}),
                                                   play(*glow_, {{316, 375, 0, 1}, {725, 541, 1, 0}})},
                                     completion);
}

}  // namespace poker
