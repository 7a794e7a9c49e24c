#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Tells how long the player has the game before him: each time that as many seconds have passed as the server's next
// threshold says. The last one repeats.
class StatsController_SessionLength : public CoreServiceComponent {
  RT_CLASS(StatsController_SessionLength, CoreServiceComponent)
 protected:
  void initializeLately_() override;
  void destroy_() override;

 private:
  void onTick();
  void onBackground();
  void onForeground();
  void count();

  rt::Alarm tick_;
  int64_t countedTill_ = 0;  // milliseconds
  int64_t passed_ = 0;
  size_t threshold_ = 0;
  bool isInBackground_ = false;
};

}  // namespace poker
