#include "poker/mobile/popups/DuplicatePopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMobilePoker.h"
#include "poker/mobile/resources/Assets.h"

namespace poker {

void DuplicatePopup::assemble() {
  CustomPopup::assemble();
  autoInit = true;
  singleBlocking = true;
  soundClose.clear();
}

std::optional<CustomPopupSettings> DuplicatePopup::settings() {
  return CustomPopupSettings{.title = core::getLocale("lobby.error.duplicate_connection.title"),
                             .description = core::getLocale("lobby.error.duplicate_connection"),
                             .pictures = {I::assets->offer_mobile_1()},
                             .closeButton = false,
                             .button1 = CustomPopupButtonConfig{.label = core::getLocale("popup.exit.exit"),
                                                                .callback = [](ButtonData*) { I::poker->logout(); },
                                                                .statName = "exit"}};
}

}  // namespace poker
