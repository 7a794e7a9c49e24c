#pragma once

#include "poker/data/money/MoneyCollectionData.h"
#include "poker/data/notification/NotificationData.h"

namespace poker {

// The servers have something to pay to the player, and do so once he has seen it.
class BalanceModifyNotificationData : public NotificationData, public IMoneyDataContainer {
  RT_CLASS(BalanceModifyNotificationData, NotificationData)
 public:
  MoneyCollectionData* money() const override { return money_.get(); }
  int32_t reason() const { return rt::Value(value()).toInt(); }  // a `HistoryReasonType`
  bool appliable() const override { return true; }

  bool hasOwnText() const { return !ownKey("text").empty(); }  // that came with it or belongs to its reason
  std::string getLocalizedTitle() const { return makeText("title", {}); }
  // Speaks of the player, or of whom the markup names.
  std::string getLocalizedHtmlText(const std::string& name = {}) const { return makeText("text", name); }

 protected:
  void deserialize(const In& in) override;

 private:
  std::string ownKey(const std::string& suffix) const;  // or empty
  std::string makeText(const std::string& suffix, const std::string& name) const;

  const rt::Ref<MoneyCollectionData> money_ = link<MoneyCollectionData>();
};

}  // namespace poker
