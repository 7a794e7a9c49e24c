#include "poker/mobile/popups/PaymentsUnavailablePopup.h"

#include "core/l10n/Locale.h"
#include "device/application/Device.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "runtime/device/Application.h"

namespace poker {

void PaymentsUnavailablePopup::assemble() {
  CustomPopup::assemble();
  autoInit = true;
  setWidthDp(363);
  rt::Application::get().listen(rt::Application::ACTIVATE, this, &PaymentsUnavailablePopup::close);
}

std::optional<CustomPopupSettings> PaymentsUnavailablePopup::settings() {
  return CustomPopupSettings{
      .title = core::getLocale("popup.payment_unavailable.title"),
      .description =
          core::getLocale(device::Device::isPureAndroid() ? core::textKey("popup.payment_unavailable.text.android")
                                                          : core::textKey("popup.payment_unavailable.text.amazon")),
      .pictures = {I::assets->offer_mobile_1()},
      .closeButton = false};
}

}  // namespace poker
