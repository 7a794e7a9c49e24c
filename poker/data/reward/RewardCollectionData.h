#pragma once

#include "poker/data/gift/GiftPrototypeData.h"
#include "poker/data/money/MoneyCollectionData.h"

namespace poker {

class OfferData;
class ScratchersTicketData;

// All that a player gets for something, each child being an `IReward`: money, gifts, scratch cards, a next offer.
//
// Servers write it under "rewards", by kinds, {"chips": 100, "gift": ["rose", "car"]}, or as a flat list of kinds and
// what is given of them. Under "rewards_sort" they may rank the kinds, and each `getAll` puts them in that order.
class RewardCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(RewardCollectionData, UniverseAssetDataContainer)
 public:
  using List = std::vector<rt::Ref<DataValueObject>>;

  List getAll();
  rt::Ref<DataValueObject> getFirst() const;  // in the present order; or null

  // The sum of each currency, in the order in which they came; null without money.
  const rt::Ref<MoneyCollectionData>& allMoney() const { return allMoney_; }
  rt::Ref<MoneyData> firstMoney() const { return allMoney_ ? allMoney_->getFirst() : nullptr; }
  rt::Ref<GiftPrototypeData> firstGift() const { return first<GiftPrototypeData>(); }  // or null
  rt::Ref<OfferData> firstOffer() const;                                               // the same
  rt::Ref<ScratchersTicketData> firstCards() const;

 protected:
  void deserialize(const In& in) override;
  void addChild_before(DataValueObject& child) override;
  void removeChild_before(DataValueObject& child) override;

 private:
  void add(const std::string& type, const In& data);
  void count(const DataValueObject& reward);
  template <class T>
  rt::Ref<T> first() const {
    for (const auto& reward : children()) {
      if (auto* found = dynamic_cast<T*>(reward.get())) return found;
    }
    return nullptr;
  }

  rt::Ref<MoneyCollectionData> allMoney_;
  rt::Value ranks_;  // by kind
};

}  // namespace poker
