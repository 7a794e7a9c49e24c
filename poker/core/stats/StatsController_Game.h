#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class GameClientData;
class GameLaunchEvent;
class GameMoveEvent;
class GameRespectPresentEvent;
class StatBase;

// Tells of each hand that a new player plays: his place, how long he thinks, what he wins. Who registered more than a
// week ago, or has played a few hands, isn't watched any more.
class StatsController_Game : public CoreServiceComponent {
  RT_CLASS(StatsController_Game, CoreServiceComponent)
 protected:
  void initializeLately_() override;

 private:
  bool isNewPlayer() const;
  void onOpened();
  void onClose(GameLaunchEvent& event);
  void onHandStarted();
  void onHandEnded();
  void onResult();
  void onMoveStarted();
  void onMoveFinished(GameMoveEvent& event);
  void onRespect(GameRespectPresentEvent& event);
  void onGift() { ++gifts_; }
  void finish(const char* action);

  rt::Ref<StatBase> record_;  // of the running hand, where he plays in it
  core::Bag hand_;
  std::optional<int64_t> startedAt_;      // milliseconds, as the two below
  std::optional<int64_t> moveStartedAt_;  // of anybody's move
  std::vector<int64_t> moveTimes_;
  std::map<std::string, int32_t> moves_;  // by type
  int32_t bets_ = 0;
  int32_t gifts_ = 0;
  int32_t respects_ = 0;  // also those that came between two hands
  double cash_ = 0;       // at the beginning
  std::string clientID_;
};

}  // namespace poker
