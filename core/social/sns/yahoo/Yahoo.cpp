#include "core/social/sns/yahoo/Yahoo.h"

#include "core/social/sns/yahoo/YahooPayment.h"
#include "core/social/sns/yahoo/YahooViral.h"

namespace social {

void Yahoo::assemble() {
  OpenSocial::assemble();
  feature->stream = feature->friendRequest = feature->groups = true;
  feature->hasInviteReferer = feature->hasInviteRefdata = feature->hasPublishRefdata = false;
}

rt::Ref<Viral> Yahoo::makeViral() { return rt::make<YahooViral>(); }
rt::Ref<Payment> Yahoo::makePayment() { return rt::make<YahooPayment>(); }

}  // namespace social
