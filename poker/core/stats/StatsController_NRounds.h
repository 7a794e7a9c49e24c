#pragma once

#include <string>

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class ChaseTargetProviderDataEvent;
class GameSNGResultEvent;
class NroundsData;

// Tells how the player climbs a ladder of tournaments.
class StatsController_NRounds : public CoreServiceComponent {
  RT_CLASS(StatsController_NRounds, CoreServiceComponent)
 public:
  void enterInitiate(const std::string& type) { enterType_ = type; }  // by which way he enters the next rounds
  void popupShow();                                                   // tells the first time on this device

 protected:
  void initialize_() override;

 private:
  void onChaseRequest(ChaseTargetProviderDataEvent& event);
  void onOpened();
  void onResult(GameSNGResultEvent& event);

  std::string enterType_;
  rt::Ref<NroundsData> ladder_;  // that he has chosen, until he is at a table
};

}  // namespace poker
