#include "poker/mobile/shell/loading/GuestButton.h"

#include "core/l10n/L10N.h"
#include "poker/mobile/isLumzo.h"
#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/LoaderScale3Image.h"
#include "poker/mobile/shell/loading/PokerDensityDetector.h"

namespace poker {

namespace {

constexpr double WIDTH = 76;
constexpr double ICON_LEFT = 10;
constexpr double LABEL_LEFT = 35;
constexpr double MARGIN = 6;

std::string caption() {
  constexpr const char* DICTIONARY = "mobile-apploader";
  if (!isLumzo) return core::L10N::make(DICTIONARY, "apploader.guest");
  constexpr const char* LUMZO = "apploader.guest.lumzo";
  return core::L10N::hasKey(DICTIONARY, LUMZO) ? core::L10N::make(DICTIONARY, LUMZO) : "Lumzo";
}

}  // namespace

GuestButton::GuestButton(const std::string& provider, const LoaderAssets& assets)
    : ProviderButtonBase(provider),
      released_(LoaderScale3Image::ofWidth(assets, LoaderAssets::name_guest_button_lt,
                                           LoaderAssets::name_guest_button_ct, nativePixels(WIDTH))),
      pressed_(LoaderScale3Image::ofWidth(assets, LoaderAssets::name_guest_button_selected_lt,
                                          LoaderAssets::name_guest_button_selected_ct, nativePixels(WIDTH))),
      icon_(assets.getBitmap(LoaderAssets::name_guest_icon)) {}
GuestButton::~GuestButton() = default;

void GuestButton::assemble() {
  addChild(released_);
  addChild(pressed_);
  addChild(icon_)->setX(nativePixels(ICON_LEFT));
  addChild(label_)->setX(nativePixels(LABEL_LEFT));
  label_->setText(caption());
  label_->fit(nativePixels(WIDTH - LABEL_LEFT - MARGIN));
  ProviderButtonBase::assemble();
}

void GuestButton::setTextFormat(const rt::TextFormat& value) {
  label_->setDefaultTextFormat(value);
  label_->setTextFormat(value);
  label_->fit(nativePixels(WIDTH - LABEL_LEFT - MARGIN));
  updateVisualState();
}

void GuestButton::updateVisualState() {
  released_->setVisible(!down());
  pressed_->setVisible(down());
  const double height = released_->height();
  const double lower = down() ? dpiNative : 0;
  icon_->setY((height - icon_->height()) / 2 + lower);
  label_->setY((height - label_->height()) / 2 + lower);
}

}  // namespace poker
