#include "poker/data/notification/WKResultNotificationData.h"

namespace poker {

void WKResultNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  const In result(data());
  place_ = result.get("place", 0);
  rewards_->clear();
  for (int32_t currency : {MoneyType::COINS, MoneyType::RESPECTS, MoneyType::CHIPS}) {
    double amount = 0;
    if (result("reward_" + MoneyType::toString(currency), amount)) rewards_->setValue(currency, amount);
  }
}

}  // namespace poker
