#include "poker/core/promotion/StockUnitSpecialDaily.h"

#include "core/l10n/Locale.h"

namespace poker {

void StockUnitSpecialDaily::updateProto() {
  StockUnit::updateProto();
  const core::In in(config());
  if (in.has("values")) bonus_->clear();
  in("values", *bonus_);
  in("l10n", texts_);
}

std::string StockUnitSpecialDaily::getLocalization(const std::string& name) const {
  const std::string own = "specialDaily_" + texts_ + "." + name;
  return core::getLocale(!texts_.empty() && core::hasLocale(own) ? own : "specialDaily_default." + name);
}

}  // namespace poker
