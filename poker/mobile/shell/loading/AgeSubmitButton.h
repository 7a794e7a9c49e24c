#pragma once

#include "poker/mobile/shell/loading/LoaderButton.h"

namespace poker {

class LoaderAssets;
class LoaderScale3Image;
class LoaderText;

// Submits the player's age.
class AgeSubmitButton : public LoaderButton {
  RT_CLASS(AgeSubmitButton, LoaderButton)
 public:
  explicit AgeSubmitButton(rt::Ref<LoaderAssets> assets);
  ~AgeSubmitButton() override;

 private:
  void assemble() override;
  void updateVisualState() override;

  rt::Ref<LoaderAssets> assets_;
  rt::Ref<LoaderScale3Image> released_;
  rt::Ref<LoaderScale3Image> pressed_;
  rt::Ref<LoaderScale3Image> off_;
  rt::Ref<LoaderText> label_;
};

}  // namespace poker
