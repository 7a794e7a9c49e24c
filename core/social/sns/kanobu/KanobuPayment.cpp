#include "core/social/sns/kanobu/KanobuPayment.h"

#include "core/social/Social.h"
#include "core/social/sns/kanobu/KanobuJSAPI.h"

namespace social {

void KanobuPayment::assemble() {
  PagePayment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("RUB"));
}

void KanobuPayment::showDialog(const PaymentItem& item, int paymentID) {
  dynamic_cast<KanobuJSAPI&>(*Social().extapi)
      .showPaymentWindow(rt::map(
          {{"title", item.title()}, {"price", rt::map({{"sms", item.price}})}, {"data", std::to_string(paymentID)}}));
}

}  // namespace social
