#include "device/payment/android/EmulatedProducts.h"

namespace device {

namespace {

struct Product {
  const char* sku;
  const char* description;
  const char* pack;
  const char* price;
  const char* currency;
};
// clang-format off
constexpr Product PRODUCTS[] = {
    {"chips.1", "Buy Starter Chip Pack", "Starter Chip Pack", "50,00\u00A0руб.", "CCC"},
    {"chips.5", "Buy Regular Chip Pack", "Regular Chip Pack", "250,00\u00A0руб.", "UWB"},
    {"chips.10", "Buy Medium Chip Pack", "Medium Chip Pack", "499,98\u00A0руб.", "SSS"},
    {"chips.20", "Buy Large Chip Pack", "Large Chip Pack", "1\u00A0000,00\u00A0руб.", "GWT"},
    {"chips.50", "Buy Grand Chip Pack", "Grand Chip Pack", "2\u00A0500,00\u00A0руб.", "GWT"},
    {"chips.100", "Buy Super Chip Pack", "Super Chip Pack", "5\u00A0000,00\u00A0руб.", "DSY"},
    {"coins.1", "Starter Coin Pack", "Starter Coin Pack", "50,00\u00A0руб.", "KKK"},
    {"coins.5", "Buy Regular Coin Pack", "Regular Coin Pack", "250,00\u00A0руб.", "GWT"},
    {"coins.10", "Medium Coin Pack", "Medium Coin Pack", "500,00\u00A0руб.", "QBR"},
    {"coins.20", "Large Coin Pack", "Large Coin Pack", "1\u00A0000,00\u00A0руб.", "USB"},
    {"coins.50", "Grand Coin Pack", "Grand Coin Pack", "2\u00A0500,00\u00A0руб.", "VAH"},
    {"coins.100", "Super Coin Pack", "Super Coin Pack", "4 999,00\u00A0руб.", "GWT"},
    {"offer.1", "Buy $1 Special Item", "$1 Special Item", "50,00\u00A0руб.", "BBR"},
    {"offer.5", "Buy $5 Special Item", "$5 Special Item", "250,00\u00A0руб.", "NNF"},
    {"offer.10", "Buy $10 Special Item", "$10 Special Item", "599,00\u00A0руб.", "GWT"},
    {"offer.20", "Buy $20 Special Item", "$20 Special Item", "1\u00A0000,00\u00A0руб.", "GBR"},
    {"offer.25", "Buy $25 Special Item", "$25 Special Item", "19\u00A0руб.", "GBR"},
    {"offer.50", "Buy $50 Special Item", "$50 Special Item", "2\u00A0500,00\u00A0руб.", "RGE"},
    {"offer.100", "Buy $100 Special Item", "$100 Special Item", "5\u00A0000,00\u00A0руб.", "ABR"},
};
// clang-format on

}  // namespace

rt::Ref<rt::Map> emulatedProducts() {
  auto products = rt::map();
  for (const Product& product : PRODUCTS) {
    products->set(product.sku, rt::map({{"sku", product.sku},
                                        {"type", "inapp"},
                                        {"title", std::string(product.pack) + " (Tarvelle™)"},
                                        {"description", product.description},
                                        {"price", product.price},
                                        {"currency", product.currency}}));
  }
  return products;
}

}  // namespace device
