#pragma once

#include "poker/mobile/shell/loading/BaseDecoration.h"

namespace poker {

// The cover of the first seconds in the messenger's edition.
class LumzoSplashScreen : public BaseDecoration {
  RT_CLASS(LumzoSplashScreen, BaseDecoration)
 public:
  using BaseDecoration::BaseDecoration;

 private:
  void render(int width, int height) override;
};

}  // namespace poker
