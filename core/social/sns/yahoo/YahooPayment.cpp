#include "core/social/sns/yahoo/YahooPayment.h"

#include "core/social/Social.h"
#include "runtime/net/Http.h"

namespace social {

void YahooPayment::assemble() {
  OpenSocialPayment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("Mobacoins", 1, false));
}

rt::Ref<rt::Map> YahooPayment::goodsOf(const PaymentItem& item) const {
  rt::Ref<rt::Map> goods = OpenSocialPayment::goodsOf(item);
  PaymentProduct* product = item.product();
  if (!product) return goods;
  if (product->image.empty()) product->image = "/s/i/nonexistent.jpg";
  const std::string data = getEncodedParameters(item, rt::map({{"uid", Social().myself->id()}}));
  goods->set("description", product->dialogTitle());
  goods->set("_name", item.title());
  goods->set("_imageUrl", product->imageURL() + "?paymentdata=" + rt::encodeUriComponent(data));
  return goods;
}

}  // namespace social
