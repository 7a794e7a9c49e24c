#pragma once

#include <map>
#include <string>
#include <vector>

#include "host/Player.h"
#include "runtime/Loop.h"

namespace host {

class Room;
class World;

// Who deals in each room: players bid respects for it, and the first three share what is tipped there. Each hour takes
// a respect off every bid. Opponents of the host take the places that nobody wants.
class Croupiers {
 public:
  explicit Croupiers(World& owner) : world_(owner) {}
  ~Croupiers() { rt::Loop::get().cancel(hour_); }
  Croupiers(const Croupiers&) = delete;
  Croupiers& operator=(const Croupiers&) = delete;
  void open();  // from now on whoever is in a room hears each hour how the bids have dropped

  struct Croupier {
    Player* player;
    int64_t bid;
    int64_t gain;  // in chips
  };
  const std::vector<Croupier>& of(const Room& room);  // the highest bid first
  rt::Value record(const Room& room);                 // as clients read them

  std::string bid(Player& player, Room& room, int64_t respects);  // on top of his last one; empty for consent
  bool tip(Player& player, Room& room, int64_t chips);            // false where he hasn't as many

 private:
  struct Ranking {
    std::vector<Croupier> croupiers;
    int64_t hour = 0;  // since 1970, of the last respect that was taken
  };
  void read(const Room& room, Ranking& ranking) const;
  void change(Room& room, Ranking& ranking);
  void tell(const Room& room);

  World& world_;
  std::map<const Room*, Ranking> rankings_;
  rt::Loop::TimerId hour_ = 0;  // until the next one
};

}  // namespace host
