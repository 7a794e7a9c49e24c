#include "poker/core/stats/StatsController_GameTimings.h"

#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/core/table/Game.h"
#include "poker/core/table/GameModel.h"
#include "poker/core/table/records/ResultData.h"
#include "poker/data/proxy/TCPCommand.h"
#include "poker/data/table/GameData.h"
#include "poker/events/GameLaunchEvent.h"
#include "poker/events/GameTableEvent.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

void StatsController_GameTimings::initializeLately_() {
  CoreServiceComponent::initializeLately_();
  bag.listen(&core(), GameLaunchEvent::SUCCESSFULLY_OPENED, this, &StatsController_GameTimings::onOpened);
  xlisten(TCPCommand::GAME_END_IN, this, &StatsController_GameTimings::onServerEnd);
  xlisten(TCPCommand::GAME_SHOW_PLAYER_CARDS_IN, this, &StatsController_GameTimings::onCardsShown);
}

void StatsController_GameTimings::onOpened() {
  isReady_ = false;
  core::EvDispatcher& table = core().game()->model().proxy();
  table.listen(GameTableEvent::GAME_RESULT, this, &StatsController_GameTimings::onResult);
  table.listen(GameTableEvent::GAME_ENDED, this, &StatsController_GameTimings::onHandEnded);
  table.listen(GameTableEvent::GAME_STARTED, this, &StatsController_GameTimings::onHandStarted);
}

void StatsController_GameTimings::onServerEnd() { endedAt_ = rt::Loop::get().now(); }

void StatsController_GameTimings::onResult(GameTableEvent& event) {
  if (const auto* result = event.data.as<ResultData>()) wins_ = static_cast<int32_t>(result->wins().size());
}

void StatsController_GameTimings::onHandEnded() { endDelay_ = rt::Loop::get().now() - endedAt_; }

void StatsController_GameTimings::onHandStarted() {
  if (isReady_) {
    core()
        .stats()
        ->factory()
        .gameTimings({.secondsEnd = static_cast<int32_t>(endDelay_ / 1000),
                      .secondsStart = static_cast<int32_t>((rt::Loop::get().now() - endedAt_) / 1000),
                      .players = players_,
                      .shows = shows_,
                      .wins = wins_})
        ->send();
  }
  const GameModel& model = core().game()->model();
  players_ = static_cast<int32_t>(model.table()->game()->clients()->getIngamePlayers().size());
  shows_ = 0;
  wins_ = 0;
  isReady_ = model.me() && model.me()->isPlayerInGame();
}

}  // namespace poker
