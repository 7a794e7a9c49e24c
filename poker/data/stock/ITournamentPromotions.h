#pragma once

#include <string>
#include <vector>

namespace poker {

class IStockTournamentEntryPoint;

// The promotions that lead to tournaments.
class ITournamentPromotions {
 public:
  // The promotion that leads to the tables with this ident or namespace, otherwise any that leads to tables, or null.
  virtual IStockTournamentEntryPoint* getTournamentEntryPoint(const std::string& = {}) const { return nullptr; }
  virtual std::vector<IStockTournamentEntryPoint*> tournamentEntryPoints() const { return {}; }

 protected:
  ~ITournamentPromotions() = default;
};

}  // namespace poker
