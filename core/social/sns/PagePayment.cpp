#include "core/social/sns/PagePayment.h"

#include "core/social/Social.h"

namespace social {

void PagePayment::buy(const rt::Ref<PaymentItem>& item) {
  if (!requireDialogs(item)) return;
  item_ = item;
  requestPayment(item, extraOf(*item));
}

void PagePayment::onPaymentRequested(const rt::Ref<PaymentItem>& item, int paymentID) {
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
  showDialog(*item, paymentID);
}

}  // namespace social
