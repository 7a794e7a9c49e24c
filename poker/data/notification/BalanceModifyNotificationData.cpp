#include "poker/data/notification/BalanceModifyNotificationData.h"

#include "core/l10n/Locale.h"
#include "poker/data/UniverseData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

void BalanceModifyNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  money_->readExternal(data()["changes"]);
}

std::string BalanceModifyNotificationData::ownKey(const std::string& suffix) const {
  const std::string ofReason = "notification." + std::to_string(type()) + "." + std::to_string(reason());
  for (const std::string& special : {textKey(), reason() != 0 ? ofReason : ""}) {
    if (!special.empty() && core::hasLocale(special + "." + suffix)) return special + "." + suffix;
  }
  return {};
}

std::string BalanceModifyNotificationData::makeText(const std::string& suffix, const std::string& name) const {
  std::string key = ownKey(suffix);
  if (key.empty()) key = "notification." + std::to_string(type()) + "." + suffix;
  const PokerUser* player = universe() ? universe()->god() : nullptr;
  return core::getLocale(key, name.empty() && player ? player->htmlEscapedName() : name, player ? player->sex() : 0,
                         money_->getValue(MoneyType::COINS), money_->getValue(MoneyType::RESPECTS),
                         money_->getValue(MoneyType::CHIPS));
}

}  // namespace poker
