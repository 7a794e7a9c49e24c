#pragma once

#include "poker/data/stock/FirstPaymentStepData.h"

namespace poker {

// A promotion for whoever hasn't paid yet, in steps: each is offered once one of its conditions holds. Whoever runs it
// - nothing in this client does - starts a step and finishes it, and then the next one counts. It dispatches "change".
//
// How far the player is can be written down, and read again together with the steps.
class FirstPaymentStockData : public UniverseAssetDataContainer {
  RT_CLASS(FirstPaymentStockData, UniverseAssetDataContainer)
 public:
  bool available() const { return available_; }  // there is a step that he can be offered
  size_t totalSteps() const { return totalSteps_; }

  // ---- The current step

  std::optional<core::PDate> startTime() const;  // none before it is started
  int32_t duration() const;                      // in seconds; 0 without a step
  void startCurrentStep();
  void finishCurrentStep();
  // What the player has done meanwhile.
  void setTableLeave(bool hasLeft);
  void setAskChipsUsed(bool hasAsked);

  bool serializationDataChanged() const { return isUnwritten_; }  // since it was written down

 protected:
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;
  void addChild_before(DataValueObject& child) override;
  void removeChild_before(DataValueObject& child) override;

 private:
  rt::Ref<FirstPaymentStepData> current() const;  // or null
  void update();
  bool isOffered() const;

  bool available_ = false;
  size_t totalSteps_ = 0;
  int32_t lastFinished_ = -1;
  bool hasLeftTable_ = false;
  bool hasAskedChips_ = false;
  mutable bool isUnwritten_ = false;
};

}  // namespace poker
