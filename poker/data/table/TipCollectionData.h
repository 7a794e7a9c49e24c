#pragma once

#include <limits>

#include "poker/data/table/TipData.h"

namespace poker {

// The croupier's tips: what the player may give, and those that wait to be shown.
class TipCollectionData : public TableAssetDataContainer {
  RT_CLASS(TipCollectionData, TableAssetDataContainer)
 public:
  bool supported() const { return supported_; }
  double minValue() const { return minValue_; }  // also the step
  double maxValue() const;                       // now; 0 where he can't give any
  // The amount of the scale to choose from, whose small steps come first, that is nearest below. At least a minimum.
  double getValue(double wanted) const;
  void request_send(double amount);

  rt::Ref<TipData> currentTip;  // that is shown now
  // Null where it was added to an earlier one that still waits, or comes from somebody who isn't at the table.
  rt::Ref<TipData> addTip(const rt::Ref<TipData>& tip);

 protected:
  void deserialize(const In& in) override;

 private:
  bool supported_ = false;
  double minValue_ = std::numeric_limits<double>::quiet_NaN();
};

}  // namespace poker
