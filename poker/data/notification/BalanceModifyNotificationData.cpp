#include "poker/data/notification/BalanceModifyNotificationData.h"

#include "core/l10n/Locale.h"
#include "poker/data/UniverseData.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

void BalanceModifyNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  money_->readExternal(data()["changes"]);
}

std::string BalanceModifyNotificationData::makeText(const std::string& suffix, const std::string& name) const {
  const std::string ofType = "notification." + std::to_string(type());
  std::string key = ofType + "." + suffix;
  for (const std::string& special : {textKey(), reason() != 0 ? ofType + "." + std::to_string(reason()) : ""}) {
    if (special.empty() || !core::hasLocale(special + "." + suffix)) continue;
    key = special + "." + suffix;
    break;
  }
  const PokerUser* player = universe() ? universe()->god() : nullptr;
  return core::getLocale(key, name.empty() && player ? player->htmlEscapedName() : name, player ? player->sex() : 0,
                         money_->getValue(MoneyType::COINS), money_->getValue(MoneyType::RESPECTS),
                         money_->getValue(MoneyType::CHIPS));
}

}  // namespace poker
