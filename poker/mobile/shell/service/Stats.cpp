#include "poker/mobile/shell/service/Stats.h"

#include "core/stat/backend/StatBackend.h"
#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/core/service/Service.h"
#include "poker/mobile/shell/service/StatsController_Heatmap.h"
#include "poker/mobile/shell/service/StatsController_Popups.h"
#include "poker/mobile/table/gestures/GameGesturesStatisticsController.h"
#include "ui/core/dpi.h"

namespace poker {

void Stats::assemble() {
  Stats_::assemble();
  core::StatBackend::sendOnDestroy = true;
  setDp(ui::dpi);
  GameGesturesStatisticsController::report = [](const std::string& gesture, int32_t games, int32_t actions) {
    Service::core()
        .stats()
        ->factory()
        .mobileGameGestures(gesture, static_cast<uint32_t>(games), static_cast<uint32_t>(actions))
        ->send();
  };
  subcomponents().add<StatsController_Heatmap, StatsController_Popups>();
}

}  // namespace poker
