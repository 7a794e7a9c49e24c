#pragma once

#include "poker/data/money/MoneyCollectionData.h"
#include "poker/data/notification/NotificationData.h"

namespace poker {

// A bonus that another player has passed on.
class U2UBonusNotificationData : public NotificationData, public IMoneyDataContainer {
  RT_CLASS(U2UBonusNotificationData, NotificationData)
 public:
  MoneyCollectionData* money() const override { return money_.get(); }

 protected:
  void deserialize(const In& in) override {
    NotificationData::deserialize(in);
    money_->readExternal(data()["changes"]);
  }

 private:
  const rt::Ref<MoneyCollectionData> money_ = link<MoneyCollectionData>();
};

}  // namespace poker
