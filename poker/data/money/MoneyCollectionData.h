#pragma once

#include "poker/data/money/MoneyData.h"

namespace poker {

// Amounts, at most one of each currency, in the order in which they were added: a price, a prize, a bonus. Reading
// merges: what isn't mentioned stays. It dispatches "change" when an amount has come or changed.
class MoneyCollectionData : public UniverseAssetDataContainer {
  RT_CLASS(MoneyCollectionData, UniverseAssetDataContainer)
 public:
  std::vector<rt::Ref<MoneyData>> getAll() const { return childrenAs<MoneyData>(); }
  rt::Ref<MoneyData> getFirst() const;                  // null when there is none
  rt::Ref<MoneyData> getMoney(int32_t currency) const;  // the same
  bool hasMoney(int32_t currency) const { return find(currency) != nullptr; }
  double getValue(int32_t currency) const;  // not a number where the currency is absent
  void setValue(int32_t currency, double value);

  // Copies of the other's amounts. One that is here already is replaced or increased.
  enum class Concat : bool { Replace, Add };
  void concatSingle(const MoneyData& money, Concat how = Concat::Replace);
  void concat(const MoneyCollectionData& other, Concat how = Concat::Replace);

 protected:
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;          // {"chips": 1000, "coins": 5}
  void addChild_before(DataValueObject& child) override;  // throws for a second amount of one currency
  void removeChild_before(DataValueObject& child) override;

 private:
  MoneyData* find(int32_t currency) const;
  void relay() { dispatch(rt::Event::CHANGE); }
};

// Several such sets in their order, as the prizes of a tournament by place.
class MoneyCollectionDataContainer : public UniverseAssetDataContainer {
  RT_CLASS(MoneyCollectionDataContainer, UniverseAssetDataContainer)
 public:
  std::vector<rt::Ref<MoneyCollectionData>> list() const { return childrenAs<MoneyCollectionData>(); }

 protected:
  void addChild_before(DataValueObject& child) override;
  void removeChild_before(DataValueObject& child) override;

 private:
  void relay() { dispatch(rt::Event::CHANGE); }
};

// Whatever carries money.
class IMoneyDataContainer {
 public:
  virtual MoneyCollectionData* money() const = 0;

 protected:
  ~IMoneyDataContainer() = default;
};

}  // namespace poker
