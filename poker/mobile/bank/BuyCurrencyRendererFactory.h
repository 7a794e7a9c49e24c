#pragma once

#include <optional>

#include "poker/data/payment/PokerPaymentItem.h"
#include "poker/mobile/StockUnitSupersonic.h"
#include "poker/mobile/show/Bank.h"
#include "ui/controls/ListItemRenderer.h"

namespace poker {

// What the bank's lists hold, beside an `AskChipsData` and the `StockUnitSupersonic` itself, which stands for the offer
// wall.
class BuyCurrencyRendererData : public rt::Object {
  RT_CLASS(BuyCurrencyRendererData, Object)
 public:
  explicit BuyCurrencyRendererData(rt::Ref<PokerPaymentItem> item = nullptr,
                                   rt::Ref<ScratchersTicketData> wanted = nullptr)
      : paymentVariant(std::move(item)), ticket(std::move(wanted)) {}

  const rt::Ref<PokerPaymentItem> paymentVariant;
  const rt::Ref<ScratchersTicketData> ticket;  // that the player came for
};

class SupersonicBankRendererData : public rt::Object {  // a video
  RT_CLASS(SupersonicBankRendererData, Object)
 public:
  explicit SupersonicBankRendererData(rt::Ref<StockUnitSupersonic> unit = nullptr) : stock(std::move(unit)) {}

  const rt::Ref<StockUnitSupersonic> stock;
};

// Chooses the tile for each of them.
class BuyCurrencyRendererFactory : public ui::ListItemRendererFactoryBase {
  RT_CLASS(BuyCurrencyRendererFactory, ui::ListItemRendererFactoryBase)
 public:
  const rt::Class* getItemClass(const rt::Value& item) override;
};

}  // namespace poker
