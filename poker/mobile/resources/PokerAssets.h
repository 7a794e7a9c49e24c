#pragma once

#include "poker/mobile/resources/Assets.h"

namespace poker {

// The registry as the application makes it: it keeps the asset manager that it was built from.
class PokerAssets : public Assets {
 public:
  PokerAssets(const rt::Ref<ui::AssetManager>& assetManager, double density)
      : Assets(*assetManager, density), assetManager_(assetManager) {}

 private:
  rt::Ref<ui::AssetManager> assetManager_;
};

}  // namespace poker
