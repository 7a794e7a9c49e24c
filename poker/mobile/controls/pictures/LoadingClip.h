#pragma once

#include "poker/mobile/controls/pictures/RotatedImage.h"

namespace poker {

// Pictures that say "wait". They turn from the beginning until they are stopped.
class RotatedClip : public RotatedImage {
  RT_CLASS(RotatedClip, RotatedImage)
 public:
  using RotatedImage::RotatedImage;
  void play() { setSpeed(SPEED); }
  void stop();

 protected:
  void assemble() override;

 private:
  static constexpr double SPEED = 180;
};

// The usual one, wherever something is loaded; panels take it, too (`Panel::loadingClipFactory`).
class RotatedLoadAnimationClip : public RotatedClip {
  RT_CLASS(RotatedLoadAnimationClip, RotatedClip)
 public:
  RotatedLoadAnimationClip();
};
using LoadingClip = RotatedLoadAnimationClip;

// One currency becomes another.
class RotatedExchangeClip : public RotatedClip {
  RT_CLASS(RotatedExchangeClip, RotatedClip)
 public:
  RotatedExchangeClip();
};

}  // namespace poker
