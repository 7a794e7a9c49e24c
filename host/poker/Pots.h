#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace host {

using Chips = int64_t;

struct Pot {
  int id = 0;  // 0 is the main pot
  Chips cash = 0;
  Chips rake = 0;                    // the part of it that nobody wins
  std::vector<std::string> players;  // who can win it
};

// What somebody has bet in a hand.
struct Stake {
  std::string player;
  Chips chips = 0;
  bool canWin = false;
  bool isAllIn = false;
};

// Each all-in closes a pot: nobody wins more from another player than he has bet himself.
std::vector<Pot> potsOf(const std::vector<Stake>& stakes);

}  // namespace host
