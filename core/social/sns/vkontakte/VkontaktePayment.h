#pragma once

#include "core/social/base/ExtAPIEvent.h"
#include "core/social/payment/Payment.h"

namespace social {

// Sells for VKontakte's own money, in a dialog of its page.
class VkontaktePayment : public Payment {
  RT_CLASS(VkontaktePayment, Payment)
 public:
  int maxPrice() const override { return 999; }
  void buy(const rt::Ref<PaymentItem>& item) override;

 protected:
  void assemble() override;
  void onPaymentRequested(const rt::Ref<PaymentItem>& item, int paymentID) override;

 private:
  void onCancel();
  void onFail(ExtAPIEvent& event);
  void onSuccess(ExtAPIEvent& event);

  rt::Ref<PaymentItem> item_;  // bought last
};

}  // namespace social
