#include "device/payment/android/GooglePlay.h"

#include <cmath>

#include "tests/device/DeviceTest.h"

using namespace device;
using social::GooglePlayEvent;

TEST(GooglePlayPrices, AreReadFromDisplayedText) {
  const std::pair<const char*, double> cases[] = {
      {"$1.99", 1.99},      {"0,99\u00A0€", 0.99}, {"50,00\u00A0руб.", 50},          {"4 999,00\u00A0руб.", 4999},
      {"19\u00A0руб.", 19}, {"₩5,900", 5900},      {"1.234.567,89 kr.", 1234567.89}, {"US$1,234.50", 1234.5},
      {"Rs. 850.00", 850},  {"KWD 0.500", 0.5},    {"₹1,00,000.00", 100000}};
  for (auto& [text, price] : cases) EXPECT_EQ(GooglePlayPaymentItem::priceIn(text), price) << text;
  EXPECT_TRUE(std::isnan(GooglePlayPaymentItem::priceIn("free")));
  auto priceOf = [](const char* currency, const char* text) {
    return rt::make<GooglePlayPaymentItem>(rt::map({{"price", text}, {"currency", currency}}))->price;
  };
  EXPECT_EQ(priceOf("KWD", "KWD 1.500"), 1.5);
  EXPECT_EQ(priceOf("TND", "1.234,500 DT"), 1234.5);
  EXPECT_EQ(priceOf("KRW", "₩1,500"), 1500);
  EXPECT_EQ(rt::make<GooglePlayPaymentItem>(rt::map({{"priceMicros", 1990000}, {"price", "5"}}))->price, 1.99);
}

TEST_F(DeviceTest, TheEmulatedStoreAnswersAtOnce) {
  Profile::use("emulator");
  struct Buyer : rt::Object {
    void hear(GooglePlayEvent& event) {
      heard += event.type() + (event.result ? "+ " : "- ");
      products += event.productItems.size();
      total += event.productItems.empty() ? 0 : event.productItems[2]->price;
    }
    std::string heard;
    size_t products = 0;
    double total = 0;
  };
  auto store = rt::make<GooglePlay>();
  auto buyer = rt::make<Buyer>();
  for (const char* type : {GooglePlayEvent::INITIALIZED, GooglePlayEvent::INVENTORY_LOADED, GooglePlayEvent::PURCHASED,
                           GooglePlayEvent::PRODUCT_DATA_LOADED}) {
    store->listen(type, buyer.get(), &Buyer::hear);
  }
  store->init();
  store->loadInventory();
  store->purchase("chips.1", "");
  store->requestProductData({"any"});
  EXPECT_EQ(buyer->heard, "initialized+ inventory.loaded+ purchased- product_data_loaded- ");
  EXPECT_EQ(buyer->products, 19u);
  EXPECT_EQ(buyer->total, 499.98);
  EXPECT_THROW(store->consume(social::GooglePlayPurchase()), std::invalid_argument);
}
