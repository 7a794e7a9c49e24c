#pragma once

#include <optional>

#include "core/unit/IIDUnit.h"
#include "core/xclient/XServerBackend.h"
#include "poker/data/location/IChaseTargetProvider.h"
#include "poker/data/proxy/IErrorHandler.h"
#include "poker/data/room/RoomAssetData.h"
#include "poker/data/room/RoomPrototypeType.h"

namespace poker {

class RoomPrototypeData;
class TableCollectionData;
class TablePrototypeData;
class TablesFilterData;
class UserData;

// One room of the game servers, with its tables. The room groups know what is played there.
class RoomData : public UniverseAssetDataContainer,
                 public IRoomAsset,
                 public core::IIDUnit,
                 public IErrorHandler,
                 public IChaseTargetProvider {
  RT_CLASS(RoomData, UniverseAssetDataContainer)
 public:
  RoomData();
  ~RoomData() override;
  RoomData* room() const override { return const_cast<RoomData*>(this); }

  const std::string& id() const override { return id_; }
  int32_t index() const { return index_; }                     // among the rooms of its group
  const std::string& chatGroup() const { return chatGroup_; }  // rooms with the same one chat together
  std::string chatGroupLocalized() const;
  std::string name() const override;
  std::string devName() const;  // for the log

  // ---- Where it belongs. Null where it is unknown; a room that was taken out keeps the group that it had.

  const std::string& protoID() const { return protoID_; }
  void setProtoID(const std::string& id);
  RoomPrototypeData* proto() const;
  RoomPrototypeData* group() const { return proto(); }
  int32_t type() const;  // a `RoomPrototypeType`; common without a group
  int32_t rang() const;
  int32_t pokerType() const { return pokerType_; }  // a `RoomPokerType`
  std::string pokerType2String() const { return RoomPokerType::toString(pokerType_); }
  int32_t currencyType() const;  // a `MoneyType`; where the server names none, the usual one of such rooms
  rt::Ref<core::XServerBackend> backend() const;
  std::string connectionIdent() const;  // of the line that serves it

  // ---- Who is there

  int32_t playersCount() const { return playersCount_; }
  void setPlayersCount(int32_t count);
  rt::Value initChatMessages;  // that came with the room

  TableCollectionData* tables() const;  // looking makes one for every index of every group
  TableCollectionData* listedTables() const { return tables_.get(); }    // those that there are
  TableCollectionData* gameTables() const { return gameTables_.get(); }  // that the player has opened

  std::vector<rt::Ref<TablePrototypeData>> getFilteredTableGroups(const TablesFilterData* filter = nullptr,
                                                                  bool isByBuyin = false,
                                                                  bool isDescending = false) const;
  virtual bool checkCanPlay(const UserData& user) const;  // he can pay the lowest buy-in
  bool strengthMeterAvailable() const;

  rt::Ref<ChaseTargetData> getChaseTarget() override;
  void handleError(const std::string& code, const rt::Value& data) override { announceError(*this, code, data); }
  void clear() override;  // the tables and the first lines of the chat

 protected:
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;

 private:
  std::string protoID_;
  std::string backendID_;
  std::string id_;
  std::string chatGroup_;
  int32_t index_ = 0;
  int32_t playersCount_ = 0;
  int32_t pokerType_ = RoomPokerType::HOLDEM;
  int32_t currencyType_ = 0;
  bool hasOwnGroup_ = false;                  // one that the universe doesn't know
  mutable rt::Ref<RoomPrototypeData> group_;  // its own, or the last one that was found
  mutable std::optional<std::string> name_;
  rt::Ref<TableCollectionData> tables_;
  rt::Ref<TableCollectionData> gameTables_;
};

// The classes that the factory makes. The weekly room has more (`WeekRoomData`).
class Room : public RoomData {
  RT_CLASS(Room, RoomData)
};
class SNGRoom : public Room {
  RT_CLASS(SNGRoom, Room)
};

}  // namespace poker
