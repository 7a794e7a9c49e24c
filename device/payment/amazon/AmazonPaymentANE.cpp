#include "device/payment/amazon/AmazonPaymentANE.h"

#include <stdexcept>

namespace device {

using Event = social::AmazonPaymentEvent;

void AmazonPaymentANE::assemble() {
  emulationSupported = true;
  context = createCoreContext("Payment");
  for (const char* type :
       {Event::INITIALIZED, Event::UPDATED, Event::PURCHASED, Event::CONSUMED, Event::PRODUCT_DATA_LOADED}) {
    context->listen(type, this, &AmazonPaymentANE::onAnswer);
  }
}

void AmazonPaymentANE::requestProductData(const std::vector<std::string>&) { emulate(Event::PRODUCT_DATA_LOADED); }

void AmazonPaymentANE::checkInitialized() const {
  if (!initialized_) throw std::logic_error("AmazonPaymentANE: payments unavailable");
}

void AmazonPaymentANE::purchase(const std::string& sku) {
  checkInitialized();
  call("purchase", sku);
}

void AmazonPaymentANE::consume(const std::string& receiptId) {
  checkInitialized();
  call("consume", receiptId);
}

void AmazonPaymentANE::onAnswer(ANEvent& event) {
  const rt::Value& answer = event.data;
  bool result = answer["result"].toBool();
  bool hasFailed = event.type() == Event::PURCHASED && !result;
  auto news = rt::make<Event>(hasFailed ? Event::PURCHASE_FAILED : event.type());
  news->result = result;
  news->message = rt::fromValue<std::string>(answer["message"]);
  if (result) news->receipt = rt::fromValue<std::string>(answer["receipt"]);
  const rt::Value& receipts = answer["receipts"];
  for (size_t i = 0; result && i < receipts.size(); ++i) news->receipts.push_back(receipts.at(i).toText());
  if (event.type() == Event::INITIALIZED) initialized_ = result;
  if (event.type() == Event::UPDATED && news->receipts.empty()) return;
  dispatchEvent(*news);
}

rt::Value AmazonPaymentANE::emucall(std::string_view function, rt::Arguments arguments) {
  if (function == "init") {
    emulate(Event::INITIALIZED, rt::map({{"result", true}, {"message", "0:OK"}}));
  } else if (function == "purchase") {
    emulate(Event::PURCHASED, rt::map({{"result", false}, {"message", "Cannot purchase inside an emulator"}}));
  } else {
    return ANE::emucall(function, arguments);
  }
  return {};
}

}  // namespace device
