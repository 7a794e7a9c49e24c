#include "poker/mobile/Features.h"
#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/tables/SelectTablePopup.h"
#include "poker/mobile/tables/SelectTableSettingsController.h"

namespace poker {

void installTables(Features& features) {
  PopupKinds::add<ShowSelectTable, SelectTablePopup>(PopupLayer::Top, WhenOpen::Renew);
  features.controller<SelectTableSettingsController>();
}

}  // namespace poker
