#pragma once

#include <string>
#include <string_view>

#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

class EffectData;
class GameClient;
class NotificationData;
class OfferRequirementData;
class PokerUser;
class RoomData;
class RoomPrototypeData;
class TableData;
class TablePrototypeData;

// Chooses the class of every record that is made from server data, by its kind. Each operation stands beside the
// records that it makes, in a file such as `room/createRoom.cpp`. Records are handed out read.
class UniverseFactory {
 public:
  virtual ~UniverseFactory() = default;

  virtual rt::Ref<PokerUser> createUser(const In& data = rt::Value());
  virtual rt::Ref<NotificationData> createNotification(const In& data);
  virtual rt::Ref<RoomData> createRoom(int32_t roomType, const In& data = rt::Value());
  virtual rt::Ref<RoomPrototypeData> createRoomPrototype();
  virtual rt::Ref<GameClient> createGameClient(const In& data);  // or its bare id
  virtual std::string createTableID(const std::string& groupID, int32_t tableType, const std::string& index);
  virtual rt::Ref<TableData> createTable(int32_t roomType, const In& data = rt::Value());  // or its bare id
  // For a table, a room prototype or anything in a room.
  virtual rt::Ref<TablePrototypeData> createTablePrototype(const DataValueObject& source, const In& data = rt::Value());
  virtual rt::Ref<TableData> createGameTable(int32_t roomType, const In& data = rt::Value());  // with a hand
  virtual rt::Ref<TableData> createTutorialGameTable(const rt::Ref<RoomData>& room);
  virtual rt::Ref<EffectData> createEffect(const In& data, const std::string& ident = {});  // null for no data
  virtual rt::Ref<OfferRequirementData> createOfferRequirementData(std::string_view type);  // still to be read
};

}  // namespace poker
