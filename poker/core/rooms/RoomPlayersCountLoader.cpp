#include "poker/core/rooms/RoomPlayersCountLoader.h"

#include "core/loader/UniLoader.h"
#include "poker/data/UniverseData.h"
#include "poker/data/room/RoomCollectionData.h"

namespace poker {

RoomPlayersCountLoader::RoomPlayersCountLoader()
    : ServerDataLoader("/rooms/counts", {}, rt::map({{"severity", core::UniLoader::SEVERITY_SIDE}})) {}

void RoomPlayersCountLoader::deserialize(const core::In& in) {
  ServerDataLoader::deserialize(in);
  if (!in.has("counts") || !UniverseData::current()) return;
  core::In counts = in["counts"];
  RoomCollectionData& rooms = *UniverseData::current()->rooms();
  for (const auto& room : rooms.getAll()) counts(room->id(), room.get(), &RoomData::setPlayersCount);
  if (double total = counts.get("total", -1.0); total >= 0) rooms.setTotalPlayers(total);
}

}  // namespace poker
