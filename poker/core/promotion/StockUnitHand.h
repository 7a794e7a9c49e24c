#pragma once

#include "poker/core/promotion/StockUnit.h"
#include "poker/data/stock/StockHandData.h"

namespace poker {

class HandRewardNotificationData;
class XProxyDataEvent;

// Hands with round numbers are rewarded. While it runs, it keeps their data up to date.
//
// For each reward that the player has taken, running or not, it makes an entry of the feed, which also a restart leaves
// there, and a popup, unless he has seen one already.
class StockUnitHand : public StockUnit {
  RT_CLASS(StockUnitHand, StockUnit)
 public:
  StockUnitHand() : StockUnit("milestone_hand") {}
  void destroy() override;

  StockHandData* data() const { return data_.get(); }
  // Somebody whom the last rewarded hand has paid, each of them once; then nothing.
  std::optional<StockHandWinnerData> nextWinner();
  bool availableForStart() override { return StockUnit::availableForStart() && !data_->finished(); }

 protected:
  void assemble() override;
  void updateProto() override;
  void activate() override;
  void deactivate() override;

 private:
  void onUpdate(XProxyDataEvent& event);
  void onData();
  void onReward(const HandRewardNotificationData& reward);
  void onRewardEnd(const HandRewardNotificationData& reward);
  bool hasHand(const HandRewardNotificationData& reward) const;
  void addCopy(const HandRewardNotificationData& reward, int32_t type);
  void store();

  const rt::Ref<StockHandData> data_ = rt::make<StockHandData>();
  void takeWinners();

  StockHandData::Winners winners_;        // as they came last
  StockHandData::Winners unseenWinners_;  // the next one last
  core::Bag running_;
  core::Bag rewards_;
};

}  // namespace poker
