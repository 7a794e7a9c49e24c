#include "poker/data/referral/PlayReferralData.h"

#include "core/utils/Console.h"
#include "poker/data/UniverseData.h"
#include "poker/data/location/ChaseTargetData.h"
#include "poker/data/location/TableGroupEnterParams.h"
#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/room/RoomPrototypeCollectionData.h"
#include "poker/data/room/RoomPrototypeData.h"
#include "poker/data/table/TablePrototypeCollectionData.h"

namespace poker {

PlayReferralData::PlayReferralData() = default;
PlayReferralData::~PlayReferralData() = default;

rt::Ref<TablePrototypeData> PlayReferralData::getProto() const {
  const UniverseData* known = universe() ? universe() : UniverseData::current();
  if (proto_ || !known || tableGroupIdent_.empty()) return proto_;
  for (const auto& group : known->roomPrototypes()->childrenAs<RoomPrototypeData>()) {
    const auto tables = group->tables()->getByIdent(tableGroupIdent_);
    if (!tables.empty()) return proto_ = tables.front();
  }
  return nullptr;
}

std::string PlayReferralData::localeKey() const {
  return tableGroupIdent_.empty() ? ReferralData::localeKey() : tableGroupIdent_;
}

rt::Ref<ChaseTargetData> PlayReferralData::getChaseTarget() {
  const rt::Ref<TablePrototypeData> proto = smatrsit_ ? nullptr : getProto();
  if (!proto || !proto->room()) return nullptr;
  const auto rooms = proto->universe()->rooms()->getRoomsByProtoID(proto->room()->id(), RoomPokerType::HOLDEM);
  if (rooms.empty()) {
    core::Console::catchError("ref chase error! no room for " + proto->ident());
    return nullptr;
  }
  auto target = rt::make<ChaseTargetData>();
  target->setRoomID(rooms.front()->id());
  target->setTable(rt::make<TableGroupEnterParams>(proto->id()));
  return target;
}

void PlayReferralData::deserialize(const In& in) {
  ReferralData::deserialize(in);
  if (!in("table_group", tableGroupIdent_)) return;
  smatrsit_ = false;
  proto_ = nullptr;
}

}  // namespace poker
