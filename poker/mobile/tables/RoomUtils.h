#pragma once

#include <string>
#include <vector>

#include "poker/data/room/RoomCollectionData.h"
#include "poker/data/room/RoomPrototypeCollectionData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/table/TablePrototypeData.h"
#include "poker/data/table/TablePrototypeType.h"

namespace poker {

// A game of the browser's first list, such as "Cash tables, Omaha".
struct TypeGroupData : rt::Object {
  TypeGroupData(int32_t roomType, int32_t pokerType);

  const int32_t roomProtoType;  // a `RoomPrototypeType`
  const std::string gameName;
  const int32_t roomPokerType;  // a `RoomPokerType`
  const std::string pokerName;
};

// Which tables a question is about.
struct TablesWanted {
  int32_t type = RoomPrototypeType::COMMON;
  int32_t pokerType = RoomPokerType::HOLDEM;
  uint32_t visibleTypes = TablePrototypeType::COMMON;  // bits of `TablePrototypeType`
  int32_t players = 0;                                 // seats; 0 for any
  double price = -1;  // the least blind, or for sit-and-go the least full price; -1 for any
};

// Questions of the lobby about rooms and tables. None changes what it is asked about.
struct RoomUtils {
  RoomUtils() = delete;

  using Rooms = RoomCollectionData::Rooms;
  using Groups = std::vector<rt::Ref<TablePrototypeData>>;
  using Tables = std::vector<rt::Ref<TableData>>;

  static bool supportedRoomPrototypes(const RoomPrototypeData& group);  // by the lobby's lists
  static rt::Ref<RoomData> findByRoomGroup(const Rooms& rooms, const RoomPrototypeData* group);
  static std::vector<rt::Ref<TypeGroupData>> getAllTypeGroup(const Rooms& rooms);
  // As a list names it, among the others of its list.
  static std::string labelOf(const RoomData& room, bool isOnly);

  // ---- What sliders offer, in ascending order

  static std::vector<double> getSmallBlinds(const RoomPrototypeCollectionData& groups);  // of cash tables
  static std::vector<double> getMinBuyins(const RoomCollectionData& rooms, const TablesWanted& wanted);
  static std::vector<double> getPlayersCounts(const RoomCollectionData& rooms, const TablesWanted& wanted);

  // ---- Where a choice leads

  static rt::Ref<RoomPrototypeData> getRoomGroupByParams(const RoomCollectionData& rooms, int32_t type,
                                                         int32_t pokerType, double smallBlind, double buyin);
  static Rooms getRoomsByParams(const RoomCollectionData& rooms, const TablesWanted& wanted);
  static Groups getTableGroupsByParams(const RoomCollectionData& rooms, const TablesWanted& wanted);
  static Groups getTableGroupsByParamsFromRoom(const RoomData& room, const TablesWanted& wanted);

  // ---- Tables in a list

  static rt::Ref<TableData> getOpenMaxPlayersSNGTable(const Tables& tables);
  // Of the empty tables of a group only the first stays.
  static Tables filterEmptyTables(const Tables& tables);
  // By blind, seats, name, kind, and then those with players first.
  static bool sortTablesByBlind(const rt::Ref<TableData>& a, const rt::Ref<TableData>& b);

  static double convertToPureBuyin(double price);  // without the fee
};

}  // namespace poker
