#pragma once

#include "core/social/base/ExtAPIEvent.h"
#include "core/social/payment/Payment.h"

namespace social {

// Sells for Odnoklassniki's own money, in a dialog of its page.
class OdnoklassnikiPayment : public Payment {
  RT_CLASS(OdnoklassnikiPayment, Payment)
 public:
  void buy(const rt::Ref<PaymentItem>& item) override;

 protected:
  void assemble() override;
  void onPaymentRequested(const rt::Ref<PaymentItem>& item, int paymentID) override;

 private:
  void onResult(ExtAPIEvent& event);

  rt::Ref<PaymentItem> item_;  // bought last
};

}  // namespace social
