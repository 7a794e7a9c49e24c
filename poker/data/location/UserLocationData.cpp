#include "poker/data/location/UserLocationData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/buddy/BuddyUserData.h"
#include "poker/data/location/ChaseTargetData.h"
#include "poker/data/location/ChaseUserTargetData.h"
#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/room/RoomPrototypeData.h"
#include "poker/data/shoot/ShootCollectionData.h"
#include "poker/data/table/TableCollectionData.h"
#include "poker/data/table/TablePrototypeCollectionData.h"
#include "poker/events/LocationDataEvent.h"

namespace poker {

UserData* UserLocationData::user() const {
  const auto* buddy = above<BuddyUserData>(*this);
  return buddy ? buddy->user() : nullptr;
}

rt::Ref<RoomData> UserLocationData::room() const {
  return universe() ? universe()->rooms()->getRoomByID(roomID()) : nullptr;
}

rt::Ref<TableData> UserLocationData::table() const {
  rt::Ref<RoomData> at = room();
  return at && !tableID().empty() ? at->tables()->getByID(tableID()) : nullptr;
}

rt::Ref<TablePrototypeData> UserLocationData::tableProto() const {
  if (auto at = table()) return at->proto();
  rt::Ref<RoomData> in = room();
  auto parts = TableData::splitID(tableID());
  return in && in->proto() && parts ? in->proto()->tables()->getByID(parts->groupID) : nullptr;
}

rt::Ref<ShootData> UserLocationData::shoot() const {
  return universe() ? universe()->shootouts()->getById(shootID()) : nullptr;
}

void UserLocationData::setInSite(bool inSite) {
  if (inSite_ == inSite) return;
  inSite_ = inSite;
  notify(LocationDataEvent::INSITE_CHANGE);
}

void UserLocationData::setOnline(bool online) {
  if (this->online() == online) return;
  LocationData::setOnline(online);
  notify(LocationDataEvent::INSITE_CHANGE);
}

rt::Ref<ChaseTargetData> UserLocationData::getChaseTarget() { return rt::make<ChaseUserTargetData>(this); }

}  // namespace poker
