#pragma once

#include "poker/core/table/records/ModelRelatedData.h"

namespace poker {

// Why a move has ended.
struct MoveFinishReason {
  MoveFinishReason() = delete;

  static constexpr uint32_t STD = 1;
  static constexpr uint32_t TIMEOUT = 2;
  static constexpr uint32_t PAUSED = 3;
  static constexpr uint32_t STAND_UP = 4;
  static const char* toString(uint32_t reason);
};

// What somebody has done in his turn.
class MoveFinishData : public PlayerRelatedData {
  RT_CLASS(MoveFinishData, PlayerRelatedData)
 public:
  using PlayerRelatedData::PlayerRelatedData;
  void setData(const rt::Value& data) override;

  const std::string& moveType() const { return moveType_; }  // a `Move`; empty for an unknown one
  const std::string& initMoveType() const { return initMoveType_.empty() ? moveType_ : initMoveType_; }  // of an all-in
  void setMoveType(const std::string& move);
  uint32_t reason() const { return reason_; }
  double bet = UNKNOWN;   // of the whole round
  double cash = UNKNOWN;  // that he has left

  // Says what the table makes of the move: the first raise of a round is a bet, the last chips are all-in. Before it is
  // applied.
  void preciseState(const TableData& table);

 private:
  static constexpr double UNKNOWN = std::numeric_limits<double>::quiet_NaN();

  std::string moveType_;
  std::string initMoveType_;
  uint32_t reason_ = MoveFinishReason::STD;
};

}  // namespace poker
