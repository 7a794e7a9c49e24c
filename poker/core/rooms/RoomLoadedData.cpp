#include "poker/core/rooms/RoomLoadedData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/proxy/BackendsData.h"

namespace poker {

void BackendLoadedData::setData(const core::In& in) {
  LoadedData::setData(in);
  if (in.has("backend")) backend = rt::make<core::XServerBackend>(in["backend"].value());
  in("room", defaultRoomId);
  in("rooms", rooms);
}

void DefaultRoomLoadedData::setData(const core::In& in) {
  LoadedData::setData(in);
  if (in["rooms"].value().list()) {
    in["rooms"].each([this](const core::In& one) { roomIDs.push_back(one.get("id", "")); });
  } else if (in.has("room")) {
    roomIDs.push_back(IDExtractor::get(in["room"].value()));
  }
  if (!roomIDs.empty()) roomID = roomIDs.front();
  if (in.has("backend") && UniverseData::current()) {
    UniverseData::current()->backends()->readExternal(rt::Value(rt::list({in["backend"].value()})));
  }
}

void DefaultRoomLoadedData::setRoom(const rt::Ref<RoomData>& chosen) {
  room = chosen;
  if (room) roomID = room->id();
}

}  // namespace poker
