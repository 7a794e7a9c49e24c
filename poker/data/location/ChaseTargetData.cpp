#include "poker/data/location/ChaseTargetData.h"

#include <cmath>

#include "core/encode/AnyJSON.h"
#include "poker/data/room/RoomPrototypeType.h"
#include "poker/data/table/TableData.h"

namespace poker {

std::string ChaseTargetData::tableID() const { return plainTable() ? plainTable()->tableID : std::string(); }

void ChaseTargetData::setTableID(const std::string& id) {
  if (!id.empty() && !table_) table_ = rt::make<EnterTableParamsData>();
  if (plainTable()) plainTable()->tableID = id;
  LocationData::setTableID(id);
}

bool ChaseTargetData::playing() const { return plainTable() && plainTable()->player(); }

void ChaseTargetData::setPlaying(bool playing) {
  if (plainTable()) plainTable()->setPlayer(playing);
  LocationData::setPlaying(playing);
}

std::string ChaseTargetData::tableProtoID() const {
  auto parts = TableData::splitID(tableID());
  return parts ? parts->groupID : std::string();
}

std::string ChaseTargetData::tableIndex() const {
  auto parts = TableData::splitID(tableID());
  return parts ? std::to_string(parts->index) : std::string();
}

rt::Ref<ChaseTargetData> ChaseTargetData::clone() const {
  auto copy = rt::make<ChaseTargetData>();
  copy->table_ = plainTable() ? rt::Ref<IEnterTableParams>(plainTable()->clone()) : table_;
  copy->setBackendID(backendID());
  copy->roomPokerType_ = roomPokerType_;
  copy->roomProtoType_ = roomProtoType_;
  copy->setRoomID(roomID());
  copy->setShootID(shootID());
  return copy;
}

std::string ChaseTargetData::toString() const {
  std::string text = "(" + LocationData::toString();
  if (!backendID().empty()) text += ", backend:" + backendID();
  if (!roomID().empty()) text += ", room:" + roomID();
  if (!std::isnan(roomPokerType_)) text += ", " + RoomPokerType::toString(roomPokerType_);
  if (!std::isnan(roomProtoType_)) text += ", " + RoomPrototypeType::toString(roomProtoType_);
  if (!shootID().empty()) text += ", shoot:" + shootID();
  if (table_) {
    rt::Value request = rt::map();
    table_->writeExternal(request);
    text += ", " + core::AnyJSON::encode(request);
  }
  return text + ")";
}

}  // namespace poker
