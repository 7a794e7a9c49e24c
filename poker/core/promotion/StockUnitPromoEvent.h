#pragma once

#include "poker/core/promotion/StockUnit.h"

namespace poker {

// An event of the year. The configuration says when it is, and it runs until the program ends.
class StockUnitPromoEvent : public StockUnit {
  RT_CLASS(StockUnitPromoEvent, StockUnit)
 public:
  using StockUnit::StockUnit;

  bool availableForStart() override;
  bool notifyOnceOnly() const override { return true; }

 protected:
  rt::Ref<StockContentData> createContent() const override;
  void activate() override;
};

}  // namespace poker
