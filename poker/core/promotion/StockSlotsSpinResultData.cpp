#include "poker/core/promotion/StockSlotsSpinResultData.h"

#include "poker/core/promotion/StockUnitSlots.h"
#include "poker/data/UniverseData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

StockSlotsSpinResultData::StockSlotsSpinResultData(const StockUnitSlots& machine, const core::In& in) {
  in("win_type", winTypeIndex);
  in("win_amount", winAmount);
  in("currency", currencyType);
  in("rate", rate);
  in("double", isDouble);
  in("delta", delta);
  const auto last = static_cast<int32_t>(machine.getMultipliers(isDouble).size()) - 1;
  jackpot = last >= 0 && winTypeIndex == last;
  prejackpot = last >= 1 && winTypeIndex == last - 1;
  koef = machine.getMultiplierByType(winTypeIndex, isDouble);
  const UniverseData& universe = *UniverseData::current();
  user = in["user"].value().isEmpty() ? rt::Ref(universe.god()) : universe.people()->createUser(in["user"]);
}

}  // namespace poker
