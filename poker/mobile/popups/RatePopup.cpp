#include "poker/mobile/popups/RatePopup.h"

#include "core/l10n/Locale.h"
#include "core/utils/Platform.h"
#include "device/social/ZirizuVizApplication.h"
#include "poker/mobile/popups/RateSharedInstance.h"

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
  return CustomPopupSettings{
      .title = core::getLocale("lobby.rate_me.title"),
      .description = core::getLocale(core::Platform::android() ? core::textKey("lobby.rate_me_google.body")
                                                               : core::textKey("lobby.rate_me.body")),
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
