#include "core/social/sns/vz/VZ.h"

#include "core/social/opensocial/OpenSocialAPILoader.h"
#include "core/social/payment/web/XsollaPayment.h"
#include "core/social/sns/vz/VZUsers.h"
#include "core/social/sns/vz/VZViral.h"

namespace social {

void VZ::assemble() {
  OpenSocial::assemble();
  OpenSocialAPILoader::RPC_ENDPOINT = "http://" + gadgetHost + "/rpc";
  feature->stream = feature->friendRequest = feature->groups = feature->onlyAppFriends = true;
  feature->hasInviteReferer = feature->hasInviteRefdata = false;
  feature->paymentFixedItems = !dynamic_cast<const XsollaPayment*>(payment.get());
}

rt::Ref<Users> VZ::makeUsers() { return rt::make<VZUsers>(); }
rt::Ref<Viral> VZ::makeViral() { return rt::make<VZViral>(); }

}  // namespace social
