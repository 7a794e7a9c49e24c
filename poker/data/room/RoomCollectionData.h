#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "poker/data/room/RoomData.h"

namespace poker {

// The rooms.
class RoomCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(RoomCollectionData, UniverseAssetDataContainer)
 public:
  rt::Ref<RoomData> getRoomByID(std::string_view) const { return nullptr; }
  std::vector<rt::Ref<RoomData>> getRooms(int32_t /*pokerType*/, int32_t /*protoType*/) const { return {}; }

  // The one that the server would send the player to; empty without one.
  const std::string& serverRecommendedRoomID() const { return serverRecommendedRoomID_; }
  void setServerRecommendedRoomID(const std::string& id) { serverRecommendedRoomID_ = id; }
  int32_t totalPlayers() const { return totalPlayers_; }
  void setTotalPlayers(int32_t count) { totalPlayers_ = count; }

 private:
  std::string serverRecommendedRoomID_;
  int32_t totalPlayers_ = 0;
};

}  // namespace poker
