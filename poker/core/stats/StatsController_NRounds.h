#pragma once

#include <string>

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class GameSNGResultEvent;

// Tells how the player climbs a ladder of tournaments.
class StatsController_NRounds : public CoreServiceComponent {
  RT_CLASS(StatsController_NRounds, CoreServiceComponent)
 public:
  void enterInitiate(const std::string& type) { enterType_ = type; }  // by which way he enters the next rounds
  void popupShow();                                                   // tells the first time on this device

 protected:
  void initialize_() override;

 private:
  void onOpened();
  void onResult(GameSNGResultEvent& event);

  std::string enterType_;
};

}  // namespace poker
