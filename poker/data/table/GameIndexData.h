#pragma once

#include <map>

#include "poker/data/money/MoneyCollectionData.h"
#include "poker/data/room/RoomAssetData.h"
#include "poker/data/stock/StockHandData.h"

namespace poker {

// The running number of the hand among all that the servers have dealt, and what players have won by it. It dispatches
// "change" when either was read.
class GameIndexData : public RoomAssetDataContainer {
  RT_CLASS(GameIndexData, RoomAssetDataContainer)
 public:
  double value() const { return value_; }                                       // not a number while it is unknown
  rt::Ref<MoneyCollectionData> getRewardByUser(std::string_view userID) const;  // or null
  const std::vector<std::string>& getRewardedUserIDs() const { return rewarded_; }
  void clear() override;

  rt::Ref<StockHandData> stock;                        // the promotion that rewards such hands, while it runs; or null
  bool milestoneSupported() const;                     // it counts in this room, too
  rt::Ref<StockHandAwardData> mileStoneAward() const;  // of this hand, or null

 protected:
  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;

 private:
  void readRewards(const In& in);

  double value_ = std::numeric_limits<double>::quiet_NaN();
  std::vector<std::string> rewarded_;  // as they came
  std::map<std::string, rt::Ref<MoneyCollectionData>, std::less<>> rewards_;
};

}  // namespace poker
