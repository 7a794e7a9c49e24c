#include "core/social/payment/mobile/IStoreKit.h"

namespace social {

rt::Ref<StoreKitPayment> StoreKitPayment::createFromData(const rt::Value& record) {
  return rt::make<StoreKitPayment>(rt::fromValue<std::string>(record["productIdentifier"]), record["quantity"].toInt());
}

StoreKitTransaction::StoreKitTransaction(const rt::Value& record) {
  auto text = [&](const char* key) { return rt::fromValue<std::string>(record[key]); };
  identifier = text("identifier");
  payment = StoreKitPayment::createFromData(record["payment"]);
  state = text("state");
  date = record["date"].toNumber() * 1000;
  receipt = record["receipt"].as<rt::Bytes>();
  errorCode = text("errorCode");
  errorDescription = text("errorDescription");
  const rt::Value& original = record["originalTransaction"];
  if (original.map()) originalTransaction = rt::make<StoreKitTransaction>(original);
}

std::string StoreKitTransaction::toString() const {
  std::string text = identifier + ", state=" + state;
  if (!errorCode.empty()) text += ", error = " + errorCode + " (" + errorDescription + ")";
  return text;
}

}  // namespace social
