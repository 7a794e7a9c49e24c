#pragma once

#include "core/event/DataEvent.h"
#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Tells how the player has done in each round of a shoot-out.
class StatsController_Shoot : public CoreServiceComponent {
  RT_CLASS(StatsController_Shoot, CoreServiceComponent)
 protected:
  void initialize_() override;

 private:
  void onNotification(core::DataEvent& event);
};

}  // namespace poker
