#pragma once

#include <string>

namespace poker {

// Which promotion makes what the player buys now cheaper, in the words of the payment's statistics.
struct PaymentPromotion {
  std::string kind = "no";  // "x2", "fpay"
  std::string action;       // its ident; empty where there is none
};

// What records of payments ask of the running promotions.
class IPaymentPromotions {
 public:
  virtual PaymentPromotion paymentPromotion() const { return {}; }

 protected:
  ~IPaymentPromotions() = default;
};

}  // namespace poker
