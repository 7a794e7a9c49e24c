#include "core/social/sns/odnoklassniki/OdnoklassnikiPayment.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/social/sns/odnoklassniki/IOdnoklassnikiExtAPI.h"

namespace social {

void OdnoklassnikiPayment::assemble() {
  Payment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("OK", 1, false));
  Social().extapi->listen(IOdnoklassnikiExtAPI::SHOW_PAYMENT, this, &OdnoklassnikiPayment::onResult);
}

void OdnoklassnikiPayment::buy(const rt::Ref<PaymentItem>& item) {
  if (!requireDialogs(item)) return;
  item_ = item;
  requestPayment(item);
}

void OdnoklassnikiPayment::onPaymentRequested(const rt::Ref<PaymentItem>& item, int paymentID) {
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
  const PaymentProduct* product = item->product();
  dynamic_cast<IOdnoklassnikiExtAPI&>(*Social().extapi)
      .showPayment({.name = item->title(),
                    .description = product ? product->dialogTitle() : "",
                    .code = item->productID(),
                    .price = static_cast<int32_t>(item->price),
                    .attributes = core::AnyJSON::encode(rt::map({{"payment_id", paymentID}})),
                    .currency = "ok",
                    .callback = "true"});
}

void OdnoklassnikiPayment::onResult(ExtAPIEvent& event) {
  std::string result = event.data["result"].toText();
  if (result == "ok") return trackProcessPurchase(item_);
  if (result == "cancel") return onPurchaseCanceled(item_);
  onPurchaseFailed(item_, 0, "failed", Report::Yes);
}

}  // namespace social
