#pragma once

#include "poker/data/room/RoomData.h"

namespace poker {

// The room of the weekly tournament.
class WeekRoomData : public Room {
  RT_CLASS(WeekRoomData, Room)
};
class WKRoom : public WeekRoomData {
  RT_CLASS(WKRoom, WeekRoomData)
};

}  // namespace poker
