#pragma once

#include "poker/mobile/shell/loading/Background.h"

namespace poker {

// The ground of the messenger's edition: a pattern under a light, and the logo.
class LumzoBackground : public loading::Background {
  RT_CLASS(LumzoBackground, loading::Background)
 public:
  using Background::Background;

 private:
  void render(int width, int height) override;
};

}  // namespace poker
