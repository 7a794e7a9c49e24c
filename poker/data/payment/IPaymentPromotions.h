#pragma once

#include <string>

namespace poker {

class PokerPaymentItem;

// What makes the things that the player buys now cheaper.
struct PaymentPromotion {
  std::string kind = "no";  // as the statistics of payments call it: "x2", "fpay"
  std::string action;       // its ident; empty where there is none
  double multiplier = 0;    // so many times as much for the same money; 0 without one
  bool isFirstPayment = false;
};

// What payments and the bank ask of the running promotions.
class IPaymentPromotions {
 public:
  virtual PaymentPromotion paymentPromotion() const { return {}; }
  virtual std::string offerRibbon(const PokerPaymentItem&) const { return {}; }  // what an offer says on its tile
  virtual void hidePaymentOfferStock(const PokerPaymentItem&) {}                 // the offer has been bought

 protected:
  ~IPaymentPromotions() = default;
};

}  // namespace poker
