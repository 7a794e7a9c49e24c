#include "poker/mobile/shell/loading/AgeSubmitButton.h"

#include <algorithm>

#include "core/l10n/L10N.h"
#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/LoaderScale3Image.h"
#include "poker/mobile/shell/loading/LoaderText.h"
#include "poker/mobile/shell/loading/PokerDensityDetector.h"

namespace poker {

AgeSubmitButton::AgeSubmitButton(rt::Ref<LoaderAssets> assets) : assets_(std::move(assets)) {}
AgeSubmitButton::~AgeSubmitButton() = default;

void AgeSubmitButton::assemble() {
  label_ = rt::make<LoaderText>(LoaderText::Look{.isBold = true});
  label_->setText(core::L10N::make("mobile-apploader", "apploader.age.submit"));
  const double width = std::max<double>(nativePixels(88), label_->width() + nativePixels(10));
  const auto ground = [&](const char* end, const char* middle) {
    const auto picture = LoaderScale3Image::ofWidth(*assets_, end, middle, width);
    addChild(picture);
    return picture;
  };
  released_ = ground(LoaderAssets::name_blueBtn_up_lt, LoaderAssets::name_blueBtn_up_ct);
  pressed_ = ground(LoaderAssets::name_blueBtn_down_lt, LoaderAssets::name_blueBtn_down_ct);
  off_ = ground(LoaderAssets::name_blueBtn_disabled_lt, LoaderAssets::name_blueBtn_disabled_ct);
  label_->move((width - label_->width()) / 2, (released_->height() - label_->height()) / 2);
  addChild(label_);
  LoaderButton::assemble();
}

void AgeSubmitButton::updateVisualState() {
  off_->setVisible(disabled());
  pressed_->setVisible(!disabled() && down());
  released_->setVisible(!disabled() && !down());
  label_->setAlpha(disabled() ? 0.2 : 1);
}

}  // namespace poker
