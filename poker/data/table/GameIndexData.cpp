#include "poker/data/table/GameIndexData.h"

#include "poker/data/room/RoomData.h"

namespace poker {

rt::Ref<MoneyCollectionData> GameIndexData::getRewardByUser(std::string_view userID) const {
  auto found = rewards_.find(userID);
  return found == rewards_.end() ? nullptr : found->second;
}

bool GameIndexData::milestoneSupported() const {
  return stock && room() && room()->type() == RoomPrototypeType::COMMON;
}

rt::Ref<StockHandAwardData> GameIndexData::mileStoneAward() const {
  return milestoneSupported() ? stock->awards()->getAwardByIndex(value_) : nullptr;
}

void GameIndexData::clear() {
  value_ = std::numeric_limits<double>::quiet_NaN();
  rewarded_.clear();
  rewards_.clear();
  RoomAssetDataContainer::clear();
}

void GameIndexData::readRewards(const In& in) {
  rewarded_.clear();
  rewards_.clear();
  in.eachWithKey([this](const std::string& userID, const In& reward) {
    rewarded_.push_back(userID);
    reward.read(*(rewards_[userID] = rt::make<MoneyCollectionData>()));
  });
}

void GameIndexData::deserialize(const In& in) {
  RoomAssetDataContainer::deserialize(in);
  In hand = in.has("milestone_hand") ? in["milestone_hand"] : in;
  bool isNew = hand("game_idx", value_);
  if (hand.has("rewards")) readRewards(hand["rewards"]);
  if (isNew || hand.has("rewards")) dispatch(rt::Event::CHANGE);
}

void GameIndexData::serialize(const Out& out) const {
  RoomAssetDataContainer::serialize(out);
  out("milestone_hand", rt::map({{"game_idx", value_}}));
}

}  // namespace poker
