#include "poker/mobile/popups/UpdateVersionPopup.h"

#include "core/l10n/Locale.h"
#include "device/social/ZirizuVizApplication.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void UpdateVersionPopup::assemble() {
  CustomPopup::assemble();
  autoInit = true;
  singleBlocking = true;
  soundClose.clear();
}

std::optional<CustomPopupSettings> UpdateVersionPopup::settings() {
  return CustomPopupSettings{
      .title = core::getLocale("updateVestion.title"),
      .description = descriptionText_,
      .pictures = {I::assets->offer_mobile_1()},
      .button1 = CustomPopupButtonConfig{.label = core::getLocale("updateVestion.button"),
                                         .closeOnClick = false,
                                         .callback = [](ButtonData*) { device::ZirizuVizApplication::rateApp(); },
                                         .statName = "update"}};
}

}  // namespace poker
