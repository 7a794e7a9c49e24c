#include "device/payment/android/GooglePlay.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <stdexcept>

#include "device/payment/android/EmulatedProducts.h"
#include "runtime/Number.h"

namespace device {

using social::GooglePlayEvent;
using social::GooglePlayPurchase;

// ---- Products

namespace {

// Currencies whose prices are written with three decimals.
constexpr std::array THOUSANDTHS = {"BHD", "JOD", "KWD", "LYD", "OMR", "TND"};

}  // namespace

GooglePlayPaymentItem::GooglePlayPaymentItem(const rt::Value& record) {
  auto text = [&](const char* key) { return rt::fromValue<std::string>(record[key]); };
  identifier = text("sku");
  currency = text("currency");
  price = record["priceMicros"].toBool() ? record["priceMicros"].toNumber() / MICRO_UNITS
                                         : priceIn(text("price"), currency);
  description = text("description");
  title = text("title");
}

// Only the last separator can be the decimal one. Before three digits it separates thousands, too, except after a lone
// 0 and in currencies with three decimals. The currency may be on either side and contain separators itself.
double GooglePlayPaymentItem::priceIn(std::string_view text, std::string_view currency) {
  bool hasThousandths = std::ranges::find(THOUSANDTHS, currency) != THOUSANDTHS.end();
  auto isDigit = [](unsigned char c) { return std::isdigit(c) != 0; };
  std::string number;
  size_t last = text.find_last_of("0123456789");
  for (size_t i = 0; last != text.npos && i <= last; ++i) {
    char c = text[i] == ',' ? '.' : text[i];
    if (isDigit(c) || (c == '.' && !number.empty())) number += c;
  }
  for (size_t at = number.find('.'); at != number.npos; at = number.find('.', at)) {
    size_t end = std::min(number.find('.', at + 1), number.size());
    bool isDecimal = end == number.size() && (end - at != 4 || hasThousandths || number.substr(0, at) == "0");
    if (isDecimal) break;
    number.erase(at, 1);
  }
  return number.empty() ? rt::textNumber("no price") : rt::textNumber(number);
}

// ---- The store

void GooglePlay::assemble() {
  emulationSupported = true;
  context = createCoreContext("Payment");
  for (const char* type : {GooglePlayEvent::INITIALIZED, GooglePlayEvent::INVENTORY_LOADED, GooglePlayEvent::PURCHASED,
                           GooglePlayEvent::CONSUMED}) {
    context->listen(type, this, &GooglePlay::onAnswer);
  }
  context->listen(GooglePlayEvent::PRODUCT_DATA_LOADED, this, &GooglePlay::onProductData);
}

void GooglePlay::checkInitialized() const {
  if (!initialized_) throw std::logic_error("GooglePlay: payments unavailable");
}

void GooglePlay::requestProductData(const std::vector<std::string>& ids) {
  checkInitialized();
  call("requestProductData", rt::list({ids.begin(), ids.end()}));
}

void GooglePlay::loadInventory() {
  checkInitialized();
  call("loadInventory");
}

void GooglePlay::purchase(const std::string& sku, const std::string& payload) {
  checkInitialized();
  call("purchase", sku, payload);
}

void GooglePlay::consume(const GooglePlayPurchase& purchase) {
  checkInitialized();
  call("consume", purchase.export_());
}

void GooglePlay::onAnswer(ANEvent& event) {
  const rt::Value& answer = event.data;
  auto news = rt::make<GooglePlayEvent>(event.type());
  news->result = answer["result"].toBool();
  news->message = rt::fromValue<std::string>(answer["message"]);
  if (event.type() == GooglePlayEvent::INITIALIZED) initialized_ = news->result;
  if (answer["purchase"].map() && (news->result || event.type() == GooglePlayEvent::CONSUMED)) {
    news->purchase = rt::make<GooglePlayPurchase>(answer["purchase"]);
  }
  const rt::Value& purchases = answer["purchases"];
  for (size_t i = 0; i < purchases.size(); ++i) {
    news->purchases.push_back(rt::make<GooglePlayPurchase>(purchases.at(i)));
  }
  dispatchEvent(*news);
}

void GooglePlay::onProductData(ANEvent& event) {
  auto news = rt::make<GooglePlayEvent>(event.type());
  auto add = [&](const rt::Value& record) { news->productItems.push_back(rt::make<GooglePlayPaymentItem>(record)); };
  if (auto* list = event.data.list()) std::ranges::for_each(list->items, add);
  if (auto* map = event.data.map()) {
    for (auto& [id, record, erased] : *map) add(record);
  }
  dispatchEvent(*news);
}

// ---- Emulation

rt::Value GooglePlay::emucall(std::string_view function, rt::Arguments arguments) {
  auto answer = [&](const char* type, bool result, const char* message) {
    emulate(type, rt::map({{"result", result}, {"message", message}}));
  };
  if (function == "init") {
    answer(GooglePlayEvent::INITIALIZED, true, "0:OK");
  } else if (function == "loadInventory") {
    answer(GooglePlayEvent::INVENTORY_LOADED, true, "0:OK");
  } else if (function == "purchase") {
    answer(GooglePlayEvent::PURCHASED, false, "Cannot purchase inside an emulator");
  } else if (function == "requestProductData") {
    emulate(GooglePlayEvent::PRODUCT_DATA_LOADED, emulatedProducts());
  } else {
    return ANE::emucall(function, arguments);
  }
  return {};
}

}  // namespace device
