#include "core/social/sns/odnoklassniki/OdnoklassnikiPayment.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/social/sns/odnoklassniki/IOdnoklassnikiExtAPI.h"

namespace social {

void OdnoklassnikiPayment::assemble() {
  PagePayment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("OK", 1, false));
  Social().extapi->listen(IOdnoklassnikiExtAPI::SHOW_PAYMENT, this, &OdnoklassnikiPayment::onResult);
}

void OdnoklassnikiPayment::showDialog(const PaymentItem& item, int paymentID) {
  const PaymentProduct* product = item.product();
  dynamic_cast<IOdnoklassnikiExtAPI&>(*Social().extapi)
      .showPayment({.name = item.title(),
                    .description = product ? product->dialogTitle() : "",
                    .code = item.productID(),
                    .price = static_cast<int32_t>(item.price),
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
