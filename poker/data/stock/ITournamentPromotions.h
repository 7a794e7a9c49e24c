#pragma once

#include <string>
#include <vector>

namespace poker {

class IStockTournamentEntryPoint;

// Which tournaments are part of a promotion.
class ITournamentPromotions {
 public:
  // The promotion that leads to these tables; the key may also be a namespace. Null where there is none.
  virtual IStockTournamentEntryPoint* getTournamentEntryPoint(const std::string& = {}) const { return nullptr; }
  virtual std::vector<IStockTournamentEntryPoint*> tournamentEntryPoints() const { return {}; }

 protected:
  ~ITournamentPromotions() = default;
};

}  // namespace poker
