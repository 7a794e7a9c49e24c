#include "poker/data/notification/SupersonicOfferNotificationData.h"

namespace poker {

void SupersonicOfferNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  const In offer(data());
  offer["cond_video_available"]("max_chips", singleVideoMaxChips_);
  offer["cond"]("min_matches_mobile", minMathcesMobile_);
  offer("video_reward", rewardChips_);
  offer("unlim_video_threshold", unlimVideoThreshold_);
  offer("max_per_hour", maxPerHour_);
  offer("max_per_day", maxPerDay_);
}

}  // namespace poker
