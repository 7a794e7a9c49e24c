#include "poker/mobile/shell/TableFunnelController.h"

#include "poker/core/service/Service.h"
#include "poker/core/table/Game.h"
#include "poker/core/table/GameModel.h"
#include "poker/core/table/records/MoveFinishData.h"
#include "poker/core/table/records/RoundData.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/table/TablePrototypeData.h"
#include "poker/events/GameLaunchEvent.h"
#include "poker/events/GameTableEvent.h"
#include "poker/mobile/MobileFunnel.h"

namespace poker {

namespace {

GameModel& tableModel() { return Service::core().game()->model(); }

}  // namespace

void TableFunnelController::construct() {
  bag_.listen(&Service::core(), GameLaunchEvent::SUCCESSFULLY_OPENED, this, &TableFunnelController::onOpened);
}

void TableFunnelController::onOpened() {
  const TableData& table = *tableModel().table();
  const RoomData* room = table.room();
  const TablePrototypeData* group = table.proto();
  if (room && group) {
    MobileFunnel::seatTable(room->pokerType2String(), RoomPrototypeType::toString(room->type()), group->type2String(),
                            group->minBuyin());
  }
  tableModel().proxy().listen(GameMoveEvent::ROUND_START, this, &TableFunnelController::onRound);
  tableModel().proxy().listen(GameMoveEvent::MOVE_FINISHED, this, &TableFunnelController::onMove);
}

void TableFunnelController::onRound(GameMoveEvent& event) {
  const auto* round = event.data.as<RoundStartData>();
  const rt::Ref<GameClientData> me = tableModel().me();
  if (!round || !me || !me->isPlayerInGame()) return;
  if (round->round == Round::PREFLOP) MobileFunnel::startTableGame();
  if (round->round == Round::MUCK) MobileFunnel::showDown();
}

void TableFunnelController::onMove(GameMoveEvent& event) {
  const auto* move = event.data.as<MoveFinishData>();
  const rt::Ref<GameClientData> me = tableModel().me();
  if (move && me && move->clientID() == me->id() && move->moveType() == Move::BET && move->bet > 0) {
    MobileFunnel::bet(move->bet);
  }
}

}  // namespace poker
