#include "core/social/sns/myworld/MyWorldPayment.h"

#include "core/social/Social.h"
#include "core/social/sns/myworld/IMyWorldExtAPI.h"

namespace social {

void MyWorldPayment::assemble() {
  PagePayment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("Мейлик", 1, false));
  Social().extapi->listen(IMyWorldExtAPI::INCOMING_PAYMENT, this, &MyWorldPayment::onIncoming);
}

void MyWorldPayment::showDialog(const PaymentItem& item, int paymentID) {
  dynamic_cast<IMyWorldExtAPI&>(*Social().extapi)
      .paymentsShowDialog(paymentID, item.title(), static_cast<int>(item.price));
}

void MyWorldPayment::onIncoming(ExtAPIEvent& event) {
  if (event.data["status"].toText() == "success") return trackProcessPurchase(item_);
  onPurchaseFailed(item_, 0, "purchase_failed", Report::Yes);
}

}  // namespace social
