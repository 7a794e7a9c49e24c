#include "poker/core/promotion/StockUnitOK.h"

#include <limits>

#include "core/l10n/Locale.h"
#include "core/social/Social.h"
#include "core/social/base/EnvType.h"
#include "core/social/sns/odnoklassniki/Odnoklassniki.h"
#include "poker/data/config/Path.h"

using social::Social;

namespace poker {

bool StockUnitOK::availableForStart() {
  if (Social().device->environment == social::EnvType::EXT_CANVAS || !StockUnit::availableForStart()) return false;
  const auto* network = dynamic_cast<const social::Odnoklassniki*>(&Social());
  return !network || !config().map()->has("checkOKPromo") || network->paymentPromoActive;
}

double StockUnitOK::discount() const {
  return core::In(config()).get("discount", std::numeric_limits<double>::quiet_NaN());
}

std::string StockUnitOK::text(const char* key, const char* name) const {
  const rt::Value& own = config()[key];
  return !own.isEmpty() && core::hasLocale(own) ? core::getLocale(own) : core::getLocale(keyFor(name));
}

std::optional<std::string> StockUnitOK::getBankText(Defined defined) const {
  const rt::Value& own = config()["bank_text"];
  if (!own.isEmpty() && core::hasLocale(own)) return core::getLocale(own);
  const std::string key = keyFor("bank_text");
  if (defined == Defined::Only && !core::hasLocale(key)) return std::nullopt;
  return core::getLocale(key, amount());
}

std::string StockUnitOK::getIcon() const {
  const std::string own = core::In(config()).get("popup_icon", "");
  return own.empty() ? Path::getDefaultStockOKUrl() : own;
}

}  // namespace poker
