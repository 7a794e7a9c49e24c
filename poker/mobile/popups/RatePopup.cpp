#include "poker/mobile/popups/RatePopup.h"

#include "core/l10n/Locale.h"
#include "core/utils/Platform.h"
#include "device/social/ZirizuVizApplication.h"
#include "poker/mobile/I.h"
#include "poker/mobile/popups/RateSharedInstance.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void RatePopup::assemble() {
  CustomPopup::assemble();
  autoInit = true;
}

std::optional<CustomPopupSettings> RatePopup::settings() {
  const auto never = [](ButtonData*) { RateSharedInstance::setNever(); };
  const auto rate = [](ButtonData*) {
    RateSharedInstance::setRated();
    device::ZirizuVizApplication::rateApp();
  };
  constexpr size_t STARS = 5;
  return CustomPopupSettings{
      .title = core::getLocale("lobby.rate_me.title"),
      .description = core::getLocale(core::Platform::android() ? core::textKey("lobby.rate_me_google.body")
                                                               : core::textKey("lobby.rate_me.body")),
      .pictures = {STARS, I::assets->icon_offerNY_starSeq_1()},
      .button1 = CustomPopupButtonConfig{.componentName = ComponentNames::BUTTON_GRAY_WIDE,
                                         .label = core::getLocale("lobby.rate_me.button_never"),
                                         .callback = never,
                                         .statName = "rate_never"},
      .button2 = CustomPopupButtonConfig{
          .label = core::getLocale("lobby.rate_me.button_rate"), .callback = rate, .statName = "rate"}};
}

void RatePopup::onCloseButtonClick() {
  RateSharedInstance::setLater();
  CustomPopup::onCloseButtonClick();
}

}  // namespace poker
