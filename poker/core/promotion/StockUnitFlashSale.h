#pragma once

#include "poker/core/promotion/StockUnit.h"
#include "poker/data/notification/FlashSaleNotificationData.h"
#include "poker/data/payment/PokerPaymentItem.h"

namespace poker {

class FillupNotificationData;

class StockUnitFlashSaleEvent : public StockUnitEvent {
  RT_CLASS(StockUnitFlashSaleEvent, StockUnitEvent)
 public:
  static constexpr const char* POOR_ITEM_LOADED = "__StockUnitFlashSale.POOR_ITEM_LOADED";

  using StockUnitEvent::StockUnitEvent;
};

// Chips at a low price for a player who has lost his. Announcements start it, not actions: each is a sale of its own.
//
// Once one is bought, the unit ends but stays active, so that nobody starts the same sale again; the next one frees it.
class StockUnitFlashSale : public StockUnit {
  RT_CLASS(StockUnitFlashSale, StockUnit)
 public:
  StockUnitFlashSale() : StockUnit("flashSale") {}
  void destroy() override;

  const rt::Ref<FlashSaleNotificationData>& currentOfferNotification() const { return sale_; }  // or null
  bool offline() const { return !sale_ || sale_->offline(); }
  int32_t currency() const { return currency_; }  // of what is sold

  const rt::Ref<PokerPaymentItem>& item() const { return item_; }  // or null
  // The same amount at the usual price, to show what is saved. It comes after the prices.
  const rt::Ref<PokerPaymentItem>& poorItem() const;
  bool poorItemLoaded() const { return poorItemLoaded_; }
  void buy();

 protected:
  void assemble() override;
  void deactivate() override;

 private:
  void onPayment(const FillupNotificationData& payment);
  void onSale(FlashSaleNotificationData& sale);
  void take(const rt::Ref<FlashSaleNotificationData>& sale);
  void makeItems();
  void onPrices();

  rt::Ref<FlashSaleNotificationData> sale_;
  int32_t currency_ = 0;
  rt::Ref<PokerPaymentItem> item_;
  rt::Ref<social::PaymentProduct> product_;  // of its own, which the item doesn't keep
  rt::Ref<PokerPaymentItem> poorItem_;
  bool poorItemLoaded_ = false;
  core::Bag notifications_;
  core::Bag prices_;
};

}  // namespace poker
