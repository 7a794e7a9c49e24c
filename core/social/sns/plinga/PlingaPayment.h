#pragma once

#include "core/social/payment/Payment.h"

namespace social {

// Sells in a dialog of Plinga's page. The network tells the game host of a payment, and nobody the client.
class PlingaPayment : public Payment {
  RT_CLASS(PlingaPayment, Payment)
 public:
  PlingaPayment() : Payment("Plinga") {}

  void buy(const rt::Ref<PaymentItem>& item) override;

 protected:
  void assemble() override;
  void populate(const rt::Value& info, Source source) override;
};

}  // namespace social
