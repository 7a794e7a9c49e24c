#include "poker/data/notification/FlashSaleNotificationData.h"

namespace poker {

void FlashSaleNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  const rt::Value& currency = data()["currency"];
  price_->setCurrency(MoneyType::isValid(currency) ? MoneyType::toNumber(currency) : MoneyType::CHIPS);
  price_->setValue(In(data()).get("price", 0.0));
}

}  // namespace poker
