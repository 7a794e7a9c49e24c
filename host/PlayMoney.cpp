#include <memory>
#include <set>

#include "core/encode/Base64.h"
#include "host/Host.h"
#include "host/Services.h"
#include "runtime/Json.h"

namespace host {

namespace {

class Desk {
 public:
  explicit Desk(Host& host) : host_(host) {}

  // The purchase's id, also for a receipt that was taken before: its answer may have been lost. Empty for any other.
  std::string take(const WebRequest& request, std::string_view receipt) {
    rt::Value content = rt::readJson(receipt).value;
    std::string id = rt::fromValue<std::string>(content["playMoney"]);
    if (id.empty() || !request.player) return {};
    bool isNew = taken_.insert(id).second;
    if (isNew && host_.onPurchase) host_.onPurchase(*request.player, content["product"].toText());
    return id;
  }

 private:
  Host& host_;
  std::set<std::string> taken_;
};

std::string bytesOf(const WebRequest& request, const char* field) {
  return core::Base64::decodeBytes(request.field(field)).value_or("");
}

}  // namespace

void servePlayMoney(Host& host) {
  auto desk = std::make_shared<Desk>(host);
  host.web.on("/social/android/payment", [desk](const WebRequest& request) {
    rt::Value purchase = rt::readJson(request.field("purchase")).value;
    bool isTaken = !desk->take(request, rt::fromValue<std::string>(purchase["originalJson"])).empty();
    return json(rt::map({{"ok", isTaken ? 1 : 0}, {"recoverable", 0}, {"message", ""}, {"purchase", purchase}}));
  });
  host.web.on("/social/ios/payment", [desk](const WebRequest& request) {
    bool isTaken = !desk->take(request, bytesOf(request, "receipt_data")).empty();
    return json(rt::map(
        {{"ok", isTaken ? 1 : 0}, {"recoverable", 0}, {"message", ""}, {"transaction", request.field("transaction")}}));
  });
  host.web.on("/social/amazon/payment", [desk](const WebRequest& request) {
    std::string id = desk->take(request, bytesOf(request, "receipt"));
    return json(rt::map({{"success", id.empty() ? 0 : 1}, {"receiptID", id}}));
  });
}

}  // namespace host
