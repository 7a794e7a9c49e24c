#pragma once

#include "poker/data/referral/ReferralData.h"

namespace poker {

// What links into the game carry.
class ReferralCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(ReferralCollectionData, UniverseAssetDataContainer)
 public:
  rt::Ref<ReferralData> getFirst() const {  // or null
    return children().empty() ? nullptr : rt::Ref<ReferralData>(static_cast<ReferralData*>(children().front().get()));
  }

  // The link that a description names, without adding it; null for what names none.
  rt::Ref<ReferralData> buildReferral(const In&) const { return nullptr; }
};

}  // namespace poker
