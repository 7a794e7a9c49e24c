#pragma once

#include <limits>

#include "poker/data/location/EnterTableParamsData.h"
#include "poker/data/location/IChaseTargetProvider.h"
#include "poker/data/location/UserLocationData.h"

namespace poker {

// Where the player wants to go: a room, a tournament, or with table-entry parameters a table. Its table id and whether
// he wants to play stand in plain parameters; with those of another kind it has neither.
class ChaseTargetData : public LocationData, public IChaseTargetProvider {
  RT_CLASS(ChaseTargetData, LocationData)
 public:
  const rt::Ref<IEnterTableParams>& table() const { return table_; }
  void setTable(const rt::Ref<IEnterTableParams>& parameters) { table_ = parameters; }
  EnterTableParamsData* plainTable() const { return dynamic_cast<EnterTableParamsData*>(table_.get()); }  // or null
  virtual bool isTableTarget() const { return table_ != nullptr; }

  // Not a number where any will do.
  double roomPokerType() const { return roomPokerType_; }
  double roomProtoType() const { return roomProtoType_; }
  void setRoomPokerType(double type) { roomPokerType_ = type; }
  void setRoomProtoType(double type) { roomProtoType_ = type; }

  std::string tableID() const override;
  void setTableID(const std::string& id) override;
  bool playing() const override;
  void setPlaying(bool playing) override;
  std::string tableProtoID() const;  // of the table id; empty without one
  std::string tableIndex() const;

  rt::Ref<ChaseTargetData> getChaseTarget() override { return this; }
  virtual rt::Ref<ChaseTargetData> clone() const;
  std::string toString() const override;  // for the log

 private:
  rt::Ref<IEnterTableParams> table_;
  double roomPokerType_ = std::numeric_limits<double>::quiet_NaN();
  double roomProtoType_ = std::numeric_limits<double>::quiet_NaN();
};

}  // namespace poker
