#include "core/social/sns/mamba/MambaPayment.h"

#include "core/social/Social.h"
#include "core/social/sns/mamba/MambaJSAPI.h"

using core::log;

namespace social {

void MambaPayment::assemble() {
  PagePayment::assemble();
  const auto currency = rt::make<PaymentCurrency>("Mamba$", 1, false);
  currency->hasImage = true;
  setDefaultCurrency(currency);
  Social().extapi->listen(MambaJSAPI::PAYMENT_CANCEL, this, &MambaPayment::onPaymentCancel);
  Social().extapi->listen(MambaJSAPI::PAYMENT_FAIL, this, &MambaPayment::onPaymentFail);
  Social().extapi->listen(MambaJSAPI::PAYMENT_SUCCESS, this, &MambaPayment::onPaymentSuccess);
}

void MambaPayment::showDialog(const PaymentItem& item, int paymentID) {
  dynamic_cast<MambaJSAPI&>(*Social().extapi)
      .paymentsShowDialog(static_cast<int>(item.price), std::to_string(paymentID));
}

void MambaPayment::onPaymentCancel() {
  log("MambaPayment: onPaymentCancel");
  onPurchaseCanceled(item_);
}

void MambaPayment::onPaymentFail() {
  log("MambaPayment: onPaymentFail");
  onPurchaseFailed(item_, 0, "failed", Report::Yes);
}

void MambaPayment::onPaymentSuccess() {
  log("MambaPayment: onPaymentSuccess");
  trackProcessPurchase(item_);
}

}  // namespace social
