#pragma once

#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/ProviderButtonBase.h"

namespace poker {

// Logs in through a social network or game service, and shows its logo.
class ProviderButton : public ProviderButtonBase {
  RT_CLASS(ProviderButton, ProviderButtonBase)
 public:
  ProviderButton(const std::string& provider, const LoaderAssets& assets)
      : ProviderButtonBase(provider),
        released_(assets.getBitmap(LoaderAssets::getProviderName(provider))),
        pressed_(assets.getBitmap(LoaderAssets::getProviderSelectedName(provider))) {}

 private:
  void assemble() override {
    addChild(released_);
    addChild(pressed_);
    ProviderButtonBase::assemble();
  }
  void updateVisualState() override {
    released_->setVisible(!down());
    pressed_->setVisible(down());
  }

  rt::Ref<rt::Image> released_;
  rt::Ref<rt::Image> pressed_;
};

}  // namespace poker
