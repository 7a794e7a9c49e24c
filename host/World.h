#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "host/Room.h"

namespace host {

// What the game is about: players, rooms, tables and simple opponents. It knows sessions, but neither sockets nor
// requests; time is the loop's, and chance comes from one seed. So a test plays an evening in a second, and at home the
// same world runs on the machine's clock.
class World {
 public:
  World(Players& everybody, uint64_t seed);

  Players& players;
  Chance chance;

  // ---- Rooms

  std::vector<std::unique_ptr<Room>> rooms;
  Room* room(std::string_view id) const;  // null where there is none
  // Whose stakes suit the player.
  const Room& roomFor(const Player& player, PokerGame game = PokerGame::Holdem, RoomType type = RoomType::Cash) const;

  // A table for somebody who wants to play now. Zeros and an empty text leave the choice to the host.
  struct Wish {
    PokerGame game = PokerGame::Holdem;
    RoomType type = RoomType::Cash;
    std::string group;  // of tables
    Chips smallBlind = 0;
    Chips buyIn = 0;
    Chips minBuyIn = 0;
    int seats = 0;  // at most
    int types = 0;  // bits of TableGroup::type
    bool isWithCompany = false;
    std::vector<const Table*> left;     // that he knows already, the last one first: better than none
    std::set<const Table*> impossible;  // for him
    const Room* room = nullptr;
  };
  Table* find(const Wish& wish) const;  // the liveliest with a free seat

  // ---- Players

  // The player's client has signed in, and takes over from the former one: also his place at a table, when it asks to
  // recover it.
  void enter(Session& session);
  void leave(Session& session);  // for good
  bool canRecover(const Session& session) const;

  // Who can't pay the lowest stakes any more, or the buy-in that he needs, gets chips for another evening.
  void help(Player& player, Chips needed = 0);

  // Tells a player's client what he owns now.
  enum class Reason : uint8_t { Cash = 1, SitAndGo = 2, Help = 5, BuyChips = 40, BuyRespects = 43 };
  void tellBalance(const Player& player, Reason reason) const;

  rt::Value chatMessage(const Player& player, const std::string& text);

  // ---- Simple opponents

  Company::Member recruit();  // one who sits at no other table

  // A line for each hand that somebody has played.
  std::function<void(const std::string& line)> onHand;

 private:
  std::set<std::string> engaged_;  // by name: two hosts that began at once have made some of them twice
  int lastMessage_ = 0;
};

}  // namespace host
