#pragma once

#include "poker/core/service/LoadedData.h"

namespace poker {

class PokerUser;
class StockUnitSlots;

// What a spin of the slot machine has brought: the answer to the player's own, or a big win of anybody.
class StockSlotsSpinResultData : public LoadedData {
  RT_CLASS(StockSlotsSpinResultData, LoadedData)
 public:
  StockSlotsSpinResultData() = default;
  // Kinds of wins are counted up to the jackpot; the machine says how much each multiplies.
  StockSlotsSpinResultData(const StockUnitSlots& machine, const core::In& in);

  double koef = 0;
  int32_t winTypeIndex = 0;
  double winAmount = 0;
  int32_t currencyType = 0;  // a `MoneyType`
  int32_t rate = 0;          // the stake
  bool isDouble = false;
  bool jackpot = false;
  bool prejackpot = false;  // the next best
  rt::Ref<PokerUser> user;
  double delta = 0;  // of the balance
};

}  // namespace poker
