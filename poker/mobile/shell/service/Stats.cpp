#include "poker/mobile/shell/service/Stats.h"

#include "core/stat/backend/StatBackend.h"
#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/mobile/shell/service/StatsController_Heatmap.h"
#include "poker/mobile/shell/service/StatsController_Popups.h"
#include "ui/core/dpi.h"

namespace poker {

void Stats::assemble() {
  Stats_::assemble();
  core::StatBackend::sendOnDestroy = true;
  setDp(ui::dpi);
  subcomponents().add<StatsController_Heatmap, StatsController_Popups>();
}

}  // namespace poker
