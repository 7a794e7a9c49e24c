#include "core/social/sns/vkontakte/VkontaktePayment.h"

#include "core/social/Social.h"
#include "core/social/sns/vkontakte/IVkontakteExtAPI.h"

using core::log;

namespace social {

void VkontaktePayment::assemble() {
  Payment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("Voice", 1, false));
  Social().extapi->listen(IVkontakteExtAPI::ORDER_CANCELLED, this, &VkontaktePayment::onCancel);
  Social().extapi->listen(IVkontakteExtAPI::ORDER_FAILED, this, &VkontaktePayment::onFail);
  Social().extapi->listen(IVkontakteExtAPI::ORDER_SUCCESS, this, &VkontaktePayment::onSuccess);
}

void VkontaktePayment::buy(const rt::Ref<PaymentItem>& item) {
  if (!requireDialogs(item)) return;
  item_ = item;
  const PaymentProduct* product = item->product();
  requestPayment(item, rt::map({{"_item_title", item->title()}, {"_item_img", product ? product->imageURL() : ""}}));
}

void VkontaktePayment::onPaymentRequested(const rt::Ref<PaymentItem>&, int paymentID) {
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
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
