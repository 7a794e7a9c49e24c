#include "poker/data/proxy/RecoveryData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/proxy/BackendsData.h"
#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/room/RoomData.h"

namespace poker {

std::string RecoveryData::connectionIdent() const {
  rt::Ref<RoomData> room = universe() ? universe()->rooms()->getRoomByID(roomID) : nullptr;
  return room ? room->connectionIdent() : std::string();
}

rt::Ref<core::XServerBackend> RecoveryData::backend() const {
  return universe() ? universe()->backends()->getByID(backendID) : nullptr;
}

void RecoveryData::deserialize(const In& in) {
  UserAssetData::deserialize(in);
  in("backend", backendID);
  in("room", roomID);
  in("table", tableID);
}

}  // namespace poker
