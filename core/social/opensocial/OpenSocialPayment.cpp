#include "core/social/opensocial/OpenSocialPayment.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/social/opensocial/OpenSocialJSAPI.h"
#include "core/utils/Hash.h"

using core::AnyJSON;

namespace social {

std::string OpenSocialPayment::getEncodedParameters(const PaymentItem& item, const rt::Value& extra) {
  return AnyJSON::encode(
      core::Hash::merge(rt::map({{"product", item.productID()}, {"data", item.paymentData()}}), {extra}));
}

rt::Ref<rt::Map> OpenSocialPayment::goodsOf(const PaymentItem& item) const {
  return rt::map({{"skuId", (item.product() ? item.product()->idx : 0) + 1},
                  {"price", item.price},
                  {"count", 1},
                  {"description", item.title()}});
}

void OpenSocialPayment::buy(const rt::Ref<PaymentItem>& item) {
  if (!requireDialogs(item)) return;
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
  auto request = rt::map({{"amount", item->price},
                          {"message", item->title()},
                          {"parameters", getEncodedParameters(*item)},
                          {"paymentType", "payment"},
                          {"items", rt::list({goodsOf(*item)})}});
  dynamic_cast<OpenSocialJSAPI&>(*Social().extapi)
      .requestPayment(request, [self = rt::Ref<OpenSocialPayment>(this), item](const rt::Value& reply) {
        if (!OpenSocialJSAPI::getResponse(reply, "onPurchase")) self->onPurchaseFailed(item);
      });
}

}  // namespace social
