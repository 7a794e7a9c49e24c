#pragma once

#include "poker/data/proxy/ServerDataLoader.h"

namespace poker {

// How many play in each room, and in all.
class RoomPlayersCountLoader : public ServerDataLoader {
  RT_CLASS(RoomPlayersCountLoader, ServerDataLoader)
 public:
  RoomPlayersCountLoader();

 protected:
  void deserialize(const core::In& in) override;
};

}  // namespace poker
