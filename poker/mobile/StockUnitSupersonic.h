#pragma once

#include "poker/core/promotion/StockUnit.h"

namespace poker {

// Chips for watching videos. It starts when somebody hands it an action.
class StockUnitSupersonic : public StockUnit {
  RT_CLASS(StockUnitSupersonic, StockUnit)
 public:
  StockUnitSupersonic() : StockUnit("Supersonic") {}
};

}  // namespace poker
