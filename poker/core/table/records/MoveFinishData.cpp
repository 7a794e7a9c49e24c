#include "poker/core/table/records/MoveFinishData.h"

#include "core/data/In.h"
#include "poker/data/move/Move.h"
#include "poker/data/table/GameData.h"

namespace poker {

const char* MoveFinishReason::toString(uint32_t reason) {
  constexpr const char* NAMES[] = {"nope", "std", "timeout", "paused", "stand_up"};
  return reason < std::size(NAMES) ? NAMES[reason] : NAMES[0];
}

void MoveFinishData::setMoveType(const std::string& move) {
  moveType_ = move;
  initMoveType_.clear();
}

void MoveFinishData::setData(const rt::Value& data) {
  PlayerRelatedData::setData(data);
  core::In in(data);
  in("total_coins", bet);
  in("cash", cash);
  in("reason", reason_);
  if (reason_ == 0) reason_ = MoveFinishReason::STD;
  setMoveType(in.get("blind", false)         ? Move::BLIND_SMALL
              : in.get("force_blind", false) ? Move::BLIND_FORCE
                                             : Move::decodeSinge(in.get("type", 0u)));
}

void MoveFinishData::preciseState(const TableData& table) {
  rt::Ref<GameClientData> player = client();
  if (moveType_ == Move::RAISE || moveType_ == Move::CALL) {
    if (moveType_ == Move::RAISE && !table.game()->betDuringRound) setMoveType(Move::BET);
    if (cash == 0 && player && player->cash() != 0) initMoveType_ = std::exchange(moveType_, Move::ALLIN);
  } else if (moveType_ == Move::BLIND_SMALL && player && player->place == table.bigBlindPlace) {
    setMoveType(Move::BLIND_BIG);
  }
}

}  // namespace poker
