#include "poker/mobile/minigame/ScratchersCellGlow.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/scene/Tween.h"

namespace poker {

void ScratchersCellGlow::assemble() {
  constexpr double DIMMEST = 0.3;
  Group::assemble();
  add({
      ui(glow_, {.left = -9, .right = -9, .centerY = 0}).image(I::assets->asset_scratchCell_glow()),
      ui(glowMiddle_, {.left = -7, .right = -7, .centerY = 0}).image(I::assets->asset_scratchCell_glowMid()),
  });
  setVisible(false);
  pulse_ = rt::make<ui::SequenceTween>(ui::TweenList{rt::make<ui::Tween>(this, "alpha", DIMMEST, 1, BREATH),
                                                     rt::make<ui::Tween>(this, "alpha", 1, DIMMEST, BREATH)},
                                       ui::Completion(this, &ScratchersCellGlow::breathe));
}

void ScratchersCellGlow::setType(int32_t type) {
  if (type_ == type) return;
  type_ = type;
  glow_->setVisible(type == ScratchersCellHighlight::HIGH);
  glowMiddle_->setVisible(type == ScratchersCellHighlight::LOW);
  setVisible(type != ScratchersCellHighlight::NONE);
  pulse_->stop();
  if (visible()) pulse_->start();
}

void ScratchersCellGlow::preRender(int time) {
  pulse_->render(time);
  Group::preRender(time);
}

}  // namespace poker
