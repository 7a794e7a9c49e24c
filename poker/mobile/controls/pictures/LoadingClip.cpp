#include "poker/mobile/controls/pictures/LoadingClip.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void RotatedClip::assemble() {
  RotatedImage::assemble();
  play();
}

void RotatedClip::stop() {
  setSpeed(0);
  setRotation(0);
}

RotatedLoadAnimationClip::RotatedLoadAnimationClip() : RotatedClip(I::assets->loaderBasic_01()) {}
RotatedExchangeClip::RotatedExchangeClip() : RotatedClip(I::assets->exchange_rotate_01()) {}

}  // namespace poker
