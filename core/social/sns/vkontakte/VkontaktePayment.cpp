#include "core/social/sns/vkontakte/VkontaktePayment.h"

#include "core/social/Social.h"
#include "core/social/sns/vkontakte/IVkontakteExtAPI.h"

using core::log;

namespace social {

void VkontaktePayment::assemble() {
  PagePayment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("Voice", 1, false));
  Social().extapi->listen(IVkontakteExtAPI::ORDER_CANCELLED, this, &VkontaktePayment::onCancel);
  Social().extapi->listen(IVkontakteExtAPI::ORDER_FAILED, this, &VkontaktePayment::onFail);
  Social().extapi->listen(IVkontakteExtAPI::ORDER_SUCCESS, this, &VkontaktePayment::onSuccess);
}

rt::Value VkontaktePayment::extraOf(const PaymentItem& item) const {
  const PaymentProduct* product = item.product();
  return rt::map({{"_item_title", item.title()}, {"_item_img", product ? product->imageURL() : ""}});
}

void VkontaktePayment::showDialog(const PaymentItem&, int paymentID) {
  dynamic_cast<IVkontakteExtAPI&>(*Social().extapi)
      .callMethod("showOrderBox", {rt::map({{"type", "item"}, {"item", paymentID}})});
}

void VkontaktePayment::onCancel() {
  log("VkontaktePayment: order cancelled");
  onPurchaseCanceled(item_);
}

void VkontaktePayment::onFail(ExtAPIEvent& event) {
  log("VkontaktePayment: order failed, error code = " + event.data.toText());
  onPurchaseFailed(item_, event.data.toInt(), "failed", Report::Yes);
}

void VkontaktePayment::onSuccess(ExtAPIEvent& event) {
  log("VkontaktePayment: order succeeded, order_id = " + event.data.toText());
  trackProcessPurchase(item_);
}

}  // namespace social
