#pragma once

#include "host/poker/PokerTable.h"

namespace host {

struct SitAndGoRules {
  Chips stack = 1500;         // everybody's at the start
  double blindsTime = 180;    // seconds until they rise
  Chips bank = 0;             // what the prizes are shares of
  std::vector<double> award;  // the share of place 1, 2 …
};

// A table that starts when it is full and plays until one player has all chips. The blinds rise, nobody buys more, and
// those who are away are dealt in all the same. Sitting down takes no chips: the stack is the tournament's own.
class SitAndGo : public PokerTable {
 public:
  SitAndGo(const TableRules& table, SitAndGoRules rules, uint64_t seed, TableListener& listener);

  bool hasStarted() const { return startedAt_.has_value(); }

 private:
  SitAndGoRules sitAndGo_;
  std::optional<double> startedAt_;
};

}  // namespace host
