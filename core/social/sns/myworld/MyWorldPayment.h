#pragma once

#include "core/social/base/ExtAPIEvent.h"
#include "core/social/payment/Payment.h"

namespace social {

// Sells for MyWorld's own money, in a dialog of its page.
class MyWorldPayment : public Payment {
  RT_CLASS(MyWorldPayment, Payment)
 public:
  int maxPrice() const override { return 15000; }
  void buy(const rt::Ref<PaymentItem>& item) override;

 protected:
  void assemble() override;
  void onPaymentRequested(const rt::Ref<PaymentItem>& item, int paymentID) override;

 private:
  void onIncoming(ExtAPIEvent& event);

  rt::Ref<PaymentItem> item_;  // bought last
};

}  // namespace social
