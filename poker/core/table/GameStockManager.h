#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"
#include "poker/core/table/queue/Command.h"
#include "poker/core/table/queue/GameTweenProvider.h"

namespace poker {

class HandRewardNotificationData;

// The promotion of milestone hands at the table: the hand knows whether it runs, and what the player has won by it is
// told when he has seen the hand's end.
class GameStockManager : public CoreServiceGameComponent {
  RT_CLASS(GameStockManager, CoreServiceGameComponent)
 public:
  GameStockManager();
  ~GameStockManager() override;

  rt::Ref<Command> milestoneNotificationCommand();  // tells it; null where there is nothing to tell
  // The next hand waits until the player has read of his reward, but not for long.
  void holdTable();
  void releaseTable();

 protected:
  void initialize_() override;
  void destroy_() override;

 private:
  void onHandStart();
  void attach();
  void onReward(HandRewardNotificationData& reward);
  void onRewardEnd(const HandRewardNotificationData& reward);
  void tell();

  rt::Ref<HandRewardNotificationData> reward_;  // that waits for the end of the hand
  GameTweenProvider::Call release_ = 0;
};

}  // namespace poker
