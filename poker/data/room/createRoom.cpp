#include <stdexcept>

#include "core/application/ApplicationInitializer.h"
#include "core/utils/Platform.h"
#include "poker/data/UniverseFactory.h"
#include "poker/data/room/RoomPrototypeData.h"
#include "poker/data/room/WeekRoomData.h"

namespace poker {
namespace {

rt::Ref<RoomData> roomOf(int32_t type) {
  switch (type) {
    case RoomPrototypeType::COMMON:
    case RoomPrototypeType::SHOOTOUT:
      return rt::make<Room>();
    case RoomPrototypeType::SITNGO:
    case RoomPrototypeType::NROUNDS:
    case RoomPrototypeType::QUALIFIERS:
      return rt::make<SNGRoom>();
    case RoomPrototypeType::WEEK:
      return rt::make<WKRoom>();
    default:
      break;
  }
  if (core::ApplicationInitializer::DEV() || !core::Platform::mobile()) {
    throw std::invalid_argument("CANNOT CONSTRUCT ROOM");
  }
  return rt::make<Room>();
}

}  // namespace

rt::Ref<RoomData> UniverseFactory::createRoom(int32_t roomType, const In& data) {
  rt::Ref<RoomData> room = roomOf(roomType);
  if (!data.value().isEmpty()) room->readExternal(data);
  return room;
}

rt::Ref<RoomPrototypeData> UniverseFactory::createRoomPrototype() { return rt::make<RoomPrototypeData>(); }

}  // namespace poker
