#include "poker/mobile/controls/pictures/ScratchersCellFlash.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/core/dpi.h"
#include "ui/scene/Easers.h"

namespace poker {

void ScratchersCellFlash::assemble() {
  Group::assemble();
  setClipContent(true);
  add({ui(flash_, {.centerY = 0}).image(I::assets->asset_scratchCell_hilight())});
  slide_ = rt::make<ui::Tween>(flash_.get(), "leftDp", 0, 0, DURATION, 0, rt::make<ui::Linear>(1, 0),
                               ui::Completion(this, &ScratchersCellFlash::stop));
  fadeIn_ = rt::make<ui::Tween>(flash_.get(), "alpha", 0, 1, FADE_DURATION);
  fadeOut_ = rt::make<ui::Tween>(flash_.get(), "alpha", 1, 0, FADE_DURATION, DURATION - FADE_DURATION);
  stop();
}

void ScratchersCellFlash::setStrength(double alpha) {
  fadeIn_->setEndValue(alpha);
  fadeOut_->setStartValue(alpha);
}

void ScratchersCellFlash::play() {
  stop();
  const auto start = static_cast<int32_t>(-(flash_->texture()->width + 10 * ui::dpi) / ui::dpi);
  flash_->setLeftDp(start);
  slide_->setStartValue(start);
  slide_->setEndValue(width() / ui::dpi);
  slide_->start();
  fadeIn_->start();
  fadeOut_->start();
  setVisible(true);
}

void ScratchersCellFlash::stop() {
  slide_->stop();
  fadeIn_->stop();
  fadeOut_->stop();
  setVisible(false);
}

void ScratchersCellFlash::preRender(int time) {
  for (ui::Tween* tween : {slide_.get(), fadeIn_.get(), fadeOut_.get()}) tween->render(time);
  Group::preRender(time);
}

}  // namespace poker
