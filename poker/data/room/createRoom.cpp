#include "core/errors/quarnzelto/Errors.h"
#include "poker/data/UniverseFactory.h"

using core::quarnzelto::NotImplementedError;

namespace poker {

rt::Ref<RoomData> UniverseFactory::createRoom(int32_t, const In&) { throw NotImplementedError("createRoom"); }

rt::Ref<RoomPrototypeData> UniverseFactory::createRoomPrototype() { throw NotImplementedError("createRoomPrototype"); }

}  // namespace poker
