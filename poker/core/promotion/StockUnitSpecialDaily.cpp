#include "poker/core/promotion/StockUnitSpecialDaily.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "poker/data/UniverseData.h"
#include "poker/data/daily/DailyBonusMonitorData.h"

namespace poker {

void StockUnitSpecialDaily::updateProto() {
  StockUnit::updateProto();
  const core::In in(config());
  if (in.has("values")) bonus_->clear();
  in("values", *bonus_);
  in("l10n", texts_);
}

double StockUnitSpecialDaily::timeLeft() const {
  constexpr int64_t DAY = 86400;
  const DailyBonusMonitorData& daily = *universe()->daily();
  if (const uint32_t left = daily.nextDailyBonusTimeLeft(); left > 0) return left;
  const auto& date = daily.nexDailyBonusDate();
  return date ? static_cast<double>(std::max<int64_t>(date->epoch() + DAY - universe()->srvnow().epoch(), 0)) : 0;
}

std::string StockUnitSpecialDaily::getLocalization(const std::string& name) const {
  const std::string own = "specialDaily_" + texts_ + "." + name;
  return core::getLocale(!texts_.empty() && core::hasLocale(own) ? own : "specialDaily_default." + name);
}

}  // namespace poker
