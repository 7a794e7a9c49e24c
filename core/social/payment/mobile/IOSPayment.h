#pragma once

#include "core/social/payment/mobile/IStoreKit.h"
#include "core/social/payment/mobile/MobilePayment.h"

namespace social {

// Sells through the App Store. The game server is told of each payment beforehand, and then takes the store's receipt.
class IOSPayment : public MobilePayment {
  RT_CLASS(IOSPayment, MobilePayment)
 public:
  explicit IOSPayment(const rt::Value& store) : MobilePayment("IOS"), module_(store) {}
  void destroy() override;

  bool available() const override { return store_->canMakePayments(); }
  std::string provider() const override { return "IOS"; }
  void buy(const rt::Ref<PaymentItem>& item) override { requestPayment(item); }

 protected:
  void assemble() override;
  void requestSKUData(const std::vector<std::string>& ids) override { store_->requestProductData(ids); }
  void onPaymentRequested(const rt::Ref<PaymentItem>& item, int paymentID) override;
  void retryPending() override;

 private:
  void onProductData(StoreKitEvent& event);
  void onTransaction(StoreKitEvent& event) { proceed(*event.transaction); }
  void proceed(StoreKitTransaction& transaction);
  void confirmTransaction(StoreKitTransaction& transaction);

  std::map<std::string, rt::Ref<StoreKitTransaction>> transactionsInProgress_;  // the server has their receipts
  const rt::Value module_;
  IStoreKit* const store_ = module_.as<IStoreKit>();
};

}  // namespace social
