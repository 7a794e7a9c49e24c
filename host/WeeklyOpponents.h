#pragma once

#include <vector>

#include "host/Player.h"
#include "host/poker/Company.h"

namespace host {

struct TableGroup;
class World;

// The house's own players who take part in the weekly tournament, always the same ones. What they have follows from the
// time alone, however they play at a table: each week some win a lot, and others lose what they had.
class WeeklyOpponents {
 public:
  explicit WeeklyOpponents(World& owner) : world_(owner) {}
  void open();  // from now on nobody else recruits them

  const std::vector<Player*>& all();
  static std::vector<int64_t> chips(int64_t week, int64_t date);  // of all, in their order
  int64_t chipsOf(const std::string& player);                     // now

  // For a table: whose chips suit it best, of those who have none yet.
  std::vector<Company::Member> recruit(const TableGroup& table, size_t count);
  void dismiss() { engaged_.clear(); }

 private:
  World& world_;
  std::vector<Player*> all_;
  std::vector<const Player*> engaged_;
};

}  // namespace host
