#pragma once

#include "poker/mobile/shell/loading/LoaderText.h"
#include "poker/mobile/shell/loading/ProviderButtonBase.h"

namespace rt {
class Image;
}

namespace poker {

class LoaderAssets;
class LoaderScale3Image;

// Logs in without an account.
class GuestButton : public ProviderButtonBase {
  RT_CLASS(GuestButton, ProviderButtonBase)
 public:
  GuestButton(const std::string& provider, const LoaderAssets& assets);
  ~GuestButton() override;

  const rt::TextFormat& textFormat() const { return label_->defaultTextFormat(); }
  void setTextFormat(const rt::TextFormat& value);

 private:
  void assemble() override;
  void updateVisualState() override;

  rt::Ref<LoaderScale3Image> released_;
  rt::Ref<LoaderScale3Image> pressed_;
  rt::Ref<rt::Image> icon_;
  rt::Ref<LoaderText> label_ = rt::make<LoaderText>();
};

}  // namespace poker
