#include "poker/data/stock/StockAnnounceStageData.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "poker/data/stock/StockAnnounceData.h"

namespace poker {

void StockAnnounceStageData::deserialize(const In& in) {
  UniverseAssetData::deserialize(in);
  in("interval", interval_);
  in("view", type_);
  in("type", type_);
  in("l10n", chatTextKey_);
  config_ = in.value();
}

StockContentData* StockAnnounceStageData::content() const {
  const auto* plan = above<StockAnnounceData>(*this);
  return plan ? plan->content() : nullptr;
}

bool StockAnnounceStageData::haveType(const std::string& kind) const {
  if (type_.map()) return type_.map()->has(kind);
  if (type_.list()) return std::ranges::find(type_.list()->items, rt::Value(kind)) != type_.list()->items.end();
  return type_ == rt::Value(kind);
}

std::string StockAnnounceStageData::chatText() const {
  return core::Locale::getLocale(chatTextKey_, content() ? content()->l10nArgs() : std::vector<rt::Value>());
}

void StockAnnounceStageData::applyConfig() const {
  if (content()) content()->readExternal(config_);
}

}  // namespace poker
