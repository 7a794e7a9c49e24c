#pragma once

#include "poker/data/money/IReward.h"
#include "poker/data/prototype/PrototypeData.h"

namespace poker {

// A kind of gift.
class GiftPrototypeData : public PrototypeData, public IReward {
  RT_CLASS(GiftPrototypeData, PrototypeData)
 public:
  GiftPrototypeData() : PrototypeData(PrototypeCategoryType::GIFT) {}

  std::string rewardType() const override { return "gift"; }
};

}  // namespace poker
