#include "poker/mobile/Features.h"
#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/help/HelpPanel.h"
#include "poker/mobile/help/HelpPopup.h"
#include "poker/mobile/help/LicensePopup.h"

namespace poker {

void installHelp(Features& features) {
  PopupKinds::add<ShowHelp, HelpPopup>(PopupLayer::Top, WhenOpen::Keep);
  PopupKinds::add<ShowLicense, LicensePopup>(PopupLayer::Top, WhenOpen::Keep);
  features.screens.help = [] { return rt::make<HelpPanel>(); };
}

}  // namespace poker
