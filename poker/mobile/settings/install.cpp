#include "poker/mobile/Features.h"
#include "poker/mobile/settings/SettingsPanel.h"

namespace poker {

void installSettings(Features& features) {
  features.screens.settings = [] { return rt::make<SettingsPanel>(); };
}

}  // namespace poker
