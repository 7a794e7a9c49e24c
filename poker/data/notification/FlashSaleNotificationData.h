#pragma once

#include "poker/data/money/MoneyData.h"
#include "poker/data/notification/NotificationData.h"

namespace poker {

// Chips at a low price for a player who has lost his. It dispatches "change" after each read.
class FlashSaleNotificationData : public NotificationData {
  RT_CLASS(FlashSaleNotificationData, NotificationData)
 public:
  double amount() const { return value(); }
  MoneyData* price() const { return price_.get(); }  // in real money; its currency is that of the amount

 protected:
  void deserialize(const In& in) override;
  void after_deserialize() override { dispatch(rt::Event::CHANGE); }

 private:
  const rt::Ref<MoneyData> price_ = link<MoneyData>(MoneyType::CHIPS);
};

}  // namespace poker
