#include "device/payment/ios/StoreKit.h"

#include <stdexcept>

#include "runtime/device/Application.h"

namespace device {

using social::StoreKitEvent;
using social::StoreKitPayment;
using social::StoreKitTransaction;

StoreKitPaymentItem::StoreKitPaymentItem(const rt::Value& record) {
  auto text = [&](const char* key) { return rt::fromValue<std::string>(record[key]); };
  identifier = text("identifier");
  price = record["price"].toNumber();
  currency = text("currency");
  description = text("description");
  title = text("title");
  priceLocale = text("priceLocale");
}

void StoreKit::assemble() {
  emulationSupported = true;
  context = createCoreContext("Payment");
  context->listen(StoreKitEvent::PRODUCT_DATA_LOADED, this, &StoreKit::onProductData);
  context->listen(StoreKitEvent::TRANSACTION_UPDATED, this, &StoreKit::onTransaction);
  rt::Application::get().listen(rt::Application::ACTIVATE, this, &StoreKit::onActivate);
}

void StoreKit::destroy() {
  rt::Application::get().unlisten(rt::Application::ACTIVATE, this, &StoreKit::onActivate);
  ANE::destroy();
}

// ---- Products

void StoreKit::requestProductData(const std::vector<std::string>& ids) {
  call("requestProductData", rt::list({ids.begin(), ids.end()}));
}

void StoreKit::onProductData(ANEvent& event) {
  auto news = rt::make<StoreKitEvent>(event.type());
  const rt::Value& products = event.data["products"];
  const rt::Value& invalid = event.data["invalidProductIdentifiers"];
  for (size_t i = 0; i < products.size(); ++i) {
    news->productItems.push_back(rt::make<StoreKitPaymentItem>(products.at(i)));
  }
  for (size_t i = 0; i < invalid.size(); ++i) news->invalidProductIdentifiers.push_back(invalid.at(i).toText());
  dispatchEvent(*news);
}

// ---- Purchases

rt::Ref<StoreKitPayment> StoreKit::createPayment(const std::string& productIdentifier, int quantity) const {
  return rt::make<StoreKitPayment>(productIdentifier, quantity);
}

void StoreKit::addPayment(const StoreKitPayment& payment) {
  call("addPayment", payment.productIdentifier, payment.quantity);
}

void StoreKit::finishTransaction(const StoreKitTransaction& transaction) {
  call("finishTransaction", transaction.identifier);
}

std::vector<rt::Ref<StoreKitTransaction>> StoreKit::getPendingTransactions() {
  std::vector<rt::Ref<StoreKitTransaction>> pending;
  rt::Value records = call("pendingTransactions");
  for (size_t i = 0; i < records.size(); ++i) pending.push_back(rt::make<StoreKitTransaction>(records.at(i)));
  return pending;
}

void StoreKit::onTransaction(ANEvent& event) {
  static constexpr std::pair<std::string_view, const char*> EVENTS[] = {
      {StoreKitTransaction::STATE_PURCHASED, StoreKitEvent::TRANSACTION_PURCHASED},
      {StoreKitTransaction::STATE_PURCHASING, StoreKitEvent::TRANSACTION_PURCHASING},
      {StoreKitTransaction::STATE_FAILED, StoreKitEvent::TRANSACTION_FAILED},
      {StoreKitTransaction::STATE_RESTORED, StoreKitEvent::TRANSACTION_RESTORED}};
  auto transaction = rt::make<StoreKitTransaction>(event.data);
  auto announce = [&](const char* type) {
    auto news = rt::make<StoreKitEvent>(type);
    news->transaction = transaction;
    dispatchEvent(*news);
  };
  announce(StoreKitEvent::TRANSACTION_UPDATED);
  for (auto& [state, type] : EVENTS) {
    if (state == transaction->state) return announce(type);
  }
  throw std::runtime_error("StoreKit: got unknown transaction state: " + transaction->state);
}

rt::Value StoreKit::emucall(std::string_view function, rt::Arguments arguments) {
  if (function == "requestProductData") {
    emulate(StoreKitEvent::PRODUCT_DATA_LOADED);
  } else if (function != "init" && function != "handleDidBecomeActive") {
    return ANE::emucall(function, arguments);
  }
  return {};
}

}  // namespace device
