#include "poker/core/stats/StatsController_Heatmap_.h"

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"

namespace poker {

void StatsController_Heatmap_::activity(const std::string& interface, const std::string& control) {
  ++aggregated[interface][control];
}

void StatsController_Heatmap_::send() {
  for (const auto& [interface, controls] : std::exchange(aggregated, {})) {
    for (const auto& [control, count] : controls) {
      core().stats()->factory().uiActivity(interface, control, count)->send();
    }
  }
}

void StatsController_Heatmap_::destroy_() {
  CoreServiceComponent::destroy_();
  send();
}

}  // namespace poker
