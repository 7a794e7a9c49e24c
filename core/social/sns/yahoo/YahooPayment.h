#pragma once

#include "core/social/opensocial/OpenSocialPayment.h"

namespace social {

// Sells for Yahoo's own money. Its dialog shows a picture, whose address brings the payment's data to the game host.
class YahooPayment : public OpenSocialPayment {
  RT_CLASS(YahooPayment, OpenSocialPayment)
 protected:
  void assemble() override;
  rt::Ref<rt::Map> goodsOf(const PaymentItem& item) const override;
};

}  // namespace social
