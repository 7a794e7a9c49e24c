#include "poker/core/promotion/StockUnitMoney.h"

#include "poker/core/promotion/Stocks_.h"
#include "poker/core/service/Service.h"
#include "runtime/Number.h"

namespace poker {

bool StockUnitMoney::availableForStart() { return Service::core().stocks()->chooseMoneyOrFirstPayment() == this; }

void StockUnitMoney::updateProto() {
  StockUnit::updateProto();
  const core::In in(config());
  in("event", event_);
  in("limit", maxBuys_);
  in("multiplier", multiplier_);
  if (in.has("extra_popup_img")) extraPopupImg_.emplace(in["extra_popup_img"]);
  if (in.has("static_widget_img")) staticWidgetImg_.emplace(in["static_widget_img"]);
}

std::string StockUnitMoney::keyFor(std::string_view name) const {
  const std::string prefix = "stock" + rt::numberText(multiplier_) + "X.";
  const std::string ofEvent = prefix + event_ + "." + std::string(name);
  return !event_.empty() && core::hasLocale(ofEvent) ? ofEvent : prefix + std::string(name);
}

bool StockUnitMoney::hasLocalization(std::string_view name) const { return core::hasLocale(keyFor(name)); }

}  // namespace poker
