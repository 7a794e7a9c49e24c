#pragma once

#include "poker/mobile/shell/loading/LoaderButton.h"

namespace poker {

class LoaderAssets;

// Invites to take the daily bonus. It doesn't act itself: a tap anywhere does it.
class CollectButtonBase : public LoaderButton {
  RT_CLASS(CollectButtonBase, LoaderButton)
 public:
  explicit CollectButtonBase(rt::Ref<LoaderAssets> assets);
  ~CollectButtonBase() override;

 private:
  void assemble() override;

  rt::Ref<LoaderAssets> assets_;
};

}  // namespace poker
