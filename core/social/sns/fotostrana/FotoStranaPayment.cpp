#include "core/social/sns/fotostrana/FotoStranaPayment.h"

#include <cmath>

#include "core/application/Application.h"
#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/social/sns/fotostrana/FotoStranaJSAPI.h"

namespace social {

void FotoStranaPayment::assemble() {
  PagePayment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("ФМ", 1, false));
}

void FotoStranaPayment::showDialog(const PaymentItem& item, int paymentID) {
  const PaymentProduct* product = item.product();
  dynamic_cast<FotoStranaJSAPI&>(*Social().extapi)
      .paymentsShowDialog({.name = item.title(),
                           .price = std::round(item.price * 100),
                           .picture = product ? product->imageURL() : "",
                           .forwardData = core::AnyJSON::encode(rt::map({{"payment_id", paymentID}})),
                           .isDebug = core::Application::DEV()},
                          [self = rt::Ref(this), bought = item_](const rt::Value& reply) {
                            self->onResult(rt::fromValue<std::string>(reply["result"]), bought);
                          });
}

void FotoStranaPayment::onResult(const std::string& result, const rt::Ref<PaymentItem>& item) {
  if (result == "success") return trackProcessPurchase(item);
  result == "cancel" ? onPurchaseCanceled(item) : onPurchaseFailed(item, 0, "failed", Report::Yes);
}

}  // namespace social
