#pragma once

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

// A sensible move, but no perfect one: the chances are guessed, as players guess them.
Decision decide(const SeatView& view, const Character& character, Chance& chance);

}  // namespace host
