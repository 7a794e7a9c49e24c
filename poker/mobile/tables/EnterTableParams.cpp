#include "poker/mobile/tables/EnterTableParams.h"

#include "poker/data/table/TablePrototypeType.h"

namespace poker {

EnterTableParams::EnterTableParams(int32_t room, int32_t poker, int32_t tables, int32_t seats, double smallBlind,
                                   double price)
    : gameType_(room), pokerType_(poker) {
  common = tables & TablePrototypeType::COMMON;
  fast = tables & TablePrototypeType::FAST;
  flip = tables & TablePrototypeType::FLIP;
  maxPlayers = seats;
  blind = smallBlind;
  buyin = price;
}

rt::Ref<ChaseTargetData> EnterTableParams::getChaseTarget() {
  auto target = rt::make<ChaseTargetData>();
  target->setRoomPokerType(pokerType_);
  target->setRoomProtoType(gameType_);
  target->setTable(rt::Ref<IEnterTableParams>(this));
  return target;
}

}  // namespace poker
