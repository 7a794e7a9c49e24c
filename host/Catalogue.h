#pragma once

#include <string>
#include <vector>

#include "host/poker/SitAndGo.h"

namespace host {

// One kind of table, as the lobby offers it.
struct TableGroup {
  // Of each kind in a room. Four players at home may each be at a tournament of one kind, and look for the next.
  static constexpr int tables = 7;

  std::string id;     // without "-", which separates it from the table's number
  std::string ident;  // names its text in the dictionary "server"
  int type = 1;       // 1 common, 2 fast
  TableRules rules = {};
  SitAndGoRules tournament = {};
  int round = 0;      // of a ladder of tournaments: who wins one may play the next, which costs nothing
  int64_t times = 1;  // what the ladder costs and pays

  bool isSitAndGo() const { return tournament.bank > 0; }
  bool isFinal() const;

  // What a seat at a tournament costs, the host's fee included.
  Chips price() const { return rules.minBuyIn; }
};

enum class RoomType : uint8_t { Cash, SitAndGo, Weekly, Ladder = 4 };  // numbered as clients know them

// Rooms with the same tables, for each game. The weekly tournament has a single one.
struct RoomGroup {
  std::string id;
  std::string ident;
  RoomType type = RoomType::Cash;
  int rang = 0;   // the lowest stakes first
  int rooms = 1;  // for each game
  std::vector<TableGroup> tables;
};

// What can be played here.
const std::vector<RoomGroup>& catalogue();

}  // namespace host
