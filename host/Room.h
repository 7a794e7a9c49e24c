#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "host/Catalogue.h"
#include "host/Session.h"
#include "host/Table.h"

namespace host {

class World;

// One lobby with its tables.
class Room {
 public:
  Room(World& owner, const RoomGroup& kind, PokerGame variant);

  World& world;
  const RoomGroup& group;
  const PokerGame game;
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

 private:
  // So many tables of each kind have company before anybody comes.
  static constexpr int LIVELY_TABLES = 1;

  Audience guests_;
  Audience lobby_;
  std::map<std::string, std::unique_ptr<Table>, std::less<>> tables_;
};

}  // namespace host
