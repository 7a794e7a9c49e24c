#include "core/social/sns/PagePayment.h"

#include "core/social/Social.h"

namespace social {

void PagePayment::buy(const rt::Ref<PaymentItem>& item) {
  if (!requireDialogs(item)) return;
  item_ = nullptr;
  requestPayment(item, extraOf(*item));
}

void PagePayment::onPaymentRequested(const rt::Ref<PaymentItem>& item, int paymentID) {
  item_ = item;
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
  showDialog(*item, paymentID);
}

}  // namespace social
