#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Enters and leaves rooms, and with them game servers.
class Rooms : public CoreServiceComponent {
  RT_CLASS(Rooms, CoreServiceComponent)
 public:
  RoomData* rawRoom() const { return nullptr; }  // the current one
};

}  // namespace poker
