#pragma once

#include "core/social/sns/PagePayment.h"

namespace social {

// Sells by telephone, in a window of Kanobu's page. Nobody tells the client how it ended: the goods come with the
// player's balance.
class KanobuPayment : public PagePayment {
  RT_CLASS(KanobuPayment, PagePayment)
 protected:
  void assemble() override;
  void showDialog(const PaymentItem& item, int paymentID) override;
};

}  // namespace social
