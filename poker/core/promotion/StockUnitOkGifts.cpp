#include "poker/core/promotion/StockUnitOkGifts.h"

#include "core/application/Application.h"

namespace poker {

void StockUnitOkGifts::updateProto() {
  StockUnit::updateProto();
  const core::In in(config());
  value_ = in.get("price_value", 0.0);
  mode_ = in.get("price_behavior", 0);
  if (!core::Application::DEV()) return;
  if (mode_ == 0) mode_ = MODE_PERCENT;
  if (value_ == 0) value_ = 0.5;
}

}  // namespace poker
