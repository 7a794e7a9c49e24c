#pragma once

#include <functional>
#include <string>
#include <vector>

#include "host/poker/PokerTable.h"

namespace host {

// How somebody plays, each from 0 to 1.
struct Character {
  double looseness = 0.5;   // with how weak a hand he stays
  double aggression = 0.5;  // how often he raises where others call
  double bluffing = 0.1;
  double talking = 0.3;
};

struct Decision {
  Move move = Move::Fold;
  Chips raise = 0;  // on top of the call
};

Decision decide(const SeatView& view, const Character& character, Chance& chance);

// Simple opponents at one table. They need a moment for each move, see only what a player in their chair would, and
// come and go, so that there is company but room, too.
class Company {
 public:
  struct Member {
    std::string player;
    Character character;
  };

  // At most so many seats are taken by the members, who wait for their turn to play here.
  Company(PokerTable& table, std::vector<Member> members, int seats, uint64_t seed);

  void advance(double now);  // after each call to the table, and when the deadline has come
  double deadline() const;

  std::function<void(const std::string& player, const std::string& line)> onChat;

 private:
  PokerTable& table_;
  std::vector<Member> members_;
  int seats_;
  Chance chance_;
};

}  // namespace host
