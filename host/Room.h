#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "host/Catalogue.h"
#include "host/Session.h"
#include "host/Table.h"
#include "runtime/Loop.h"

namespace host {

class World;

// One lobby with its tables.
class Room {
 public:
  Room(World& owner, const RoomGroup& kind, PokerGame variant, int number);
  ~Room();

  World& world;
  const RoomGroup& group;
  const PokerGame game;
  const int index;  // among the rooms of its group and game, from 0
  const std::string id;
  std::string server = "b1";  // the game server on which it lies

  // "12-3" is the fourth table of its group. It is made when somebody first asks for it; null where there is none.
  Table* table(std::string_view id);

  void look();   // at all of them: they go on, or stand still
  void close();  // all of them: everybody leaves, and what a running hand would have brought is void

  // ---- Guests

  void enter(Session& session);  // and out of any other room
  void leave(Session& session);
  void greet(Session& session) const;  // he has entered
  const Audience& guests() const { return guests_; }
  int players() const;  // at the tables

  // Who looks at the list of tables hears how it changes.
  void watch(Session& session);
  void unwatch(Session& session);
  bool isWatched() const { return !lobby_.empty(); }
  void tellLobby(const rt::Value& message) const { lobby_.tell(message); }

  // How many opponents sit at a table before anybody comes. At home of each kind one cash table has a free seat, one is
  // full and one has two players; one tournament waits for players, and one is played.
  int companyAt(const TableGroup& kind, int number) const;

 private:
  void stir();
  void stirSoon();

  Audience guests_;
  Audience lobby_;
  std::map<std::string, std::unique_ptr<Table>, std::less<>> tables_;
  rt::Loop::TimerId stir_ = 0;
};

}  // namespace host
