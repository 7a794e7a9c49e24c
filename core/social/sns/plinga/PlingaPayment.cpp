#include "core/social/sns/plinga/PlingaPayment.h"

#include "core/social/Social.h"
#include "core/social/sns/plinga/PlingaJSAPI.h"

namespace social {

void PlingaPayment::assemble() {
  Payment::assemble();
  setDefaultCurrency(rt::make<PaymentCurrency>("USD", 1, false));
}

void PlingaPayment::populate(const rt::Value& info, Source source) {
  Payment::populate(info, source);
  if (source == Source::Startup) takeLocalCurrency(info);
}

void PlingaPayment::buy(const rt::Ref<PaymentItem>& item) {
  if (!requireDialogs(item)) return;
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
  dynamic_cast<PlingaJSAPI&>(*Social().extapi)
      .buy(item->productID(), item->currencyID(), item->localPrice(), item->paymentData());
}

}  // namespace social
