#include "poker/data/notification/ShootRoundResultNotificationData.h"

namespace poker {

void ShootRoundResultNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  const In told(data());
  told("user_tournament", *userTourn_);
  told("tournament", *shoot_);
  told("place_users_count", placeUsersCount_);
  finalRound_ = told.get("final", 0) != 0;
  notPlayed_ = told.get("not_played", 0) != 0;
  reward_->clear();
  if (told.has("extra_reward")) {
    reward_->readExternal(
        rt::map({{"rewards", data()["extra_reward"]},
                 {"rewards_sort", rt::map({{"chips", 2}, {"coins", 3}, {"single_achievement", 4}})}}));
  }
  if (const auto award = userTourn_->avard()->getFirst()) reward_->addChild(award->clone());
}

}  // namespace poker
