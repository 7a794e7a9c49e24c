#pragma once

#include <vector>

#include "poker/data/table/PotData.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

// The pots of a hand, or of the end of a betting round. It reads a list of them or a single one, and keeps those that
// aren't mentioned.
class PotCollectionData : public UserAssetDataContainer {
  RT_CLASS(PotCollectionData, UserAssetDataContainer)
 public:
  using Pots = std::vector<rt::Ref<PotData>>;

  const Pots& getAll() const { return pots_; }  // as they came
  rt::Ref<PotData> getById(int32_t id) const;   // or null
  double getValueById(int32_t id) const;        // 0 where there is none
  void setValueById(int32_t id, double value);  // which makes the pot
  double getBank() const;                       // all together

 protected:
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;
  void addChild_before(DataValueObject& child) override;
  void removeChild_before(DataValueObject& child) override;

 private:
  void readPot(const In& in);

  Pots pots_;
};

}  // namespace poker
