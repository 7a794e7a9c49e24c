#include "core/social/payment/mobile/IGooglePlay.h"

namespace social {

GooglePlayPurchase::GooglePlayPurchase(const rt::Value& record) {
  auto text = [&](const char* key) { return rt::fromValue<std::string>(record[key]); };
  sku = text("sku");
  itemType = text("itemType");
  orderId = text("orderId");
  packageName = text("packageName");
  date = record["date"].toNumber() * 1000;
  state = record["state"].toInt();
  payload = text("payload");
  token = text("token");
  signature = text("signature");
  originalJson = text("originalJson");
}

rt::Ref<rt::Map> GooglePlayPurchase::export_() const {
  return rt::map({{"sku", sku},
                  {"itemType", itemType},
                  {"orderId", orderId},
                  {"packageName", packageName},
                  {"date", date / 1000},
                  {"state", state},
                  {"payload", payload},
                  {"token", token},
                  {"signature", signature},
                  {"originalJson", originalJson}});
}

}  // namespace social
