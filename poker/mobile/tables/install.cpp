#include "poker/mobile/Features.h"
#include "poker/mobile/tables/SelectTableSettingsController.h"

namespace poker {

void installTables(Features& features) { features.controller<SelectTableSettingsController>(); }

}  // namespace poker
