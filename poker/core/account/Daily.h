#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class DailyBonusNotificationData;

// Tells the statistics on which day after his first one the player has taken a daily bonus.
class Daily : public CoreServiceComponent {
  RT_CLASS(Daily, CoreServiceComponent)
 protected:
  void initialize_() override;

 private:
  void onTaken(const DailyBonusNotificationData& bonus);

  bool isCounted_ = false;  // in this run
};

}  // namespace poker
