#include "core/social/opensocial/OpenSocial.h"

#include "core/social/opensocial/OpenSocialAPILoader.h"
#include "core/social/opensocial/OpenSocialJSAPI.h"
#include "core/social/opensocial/OpenSocialPayment.h"
#include "core/social/opensocial/OpenSocialReferrer.h"
#include "core/social/opensocial/OpenSocialUsers.h"
#include "core/social/opensocial/OpenSocialViral.h"

namespace social {

void OpenSocial::assemble() {
  SNS::assemble();
  gadgetHost = rt::fromValue<std::string>(initialSNSParams["xzelto_gadget_host"]);
  OpenSocialAPILoader::SECURITY_TOKEN = rt::fromValue<std::string>(initialSNSParams["xzelto_os_st"]);
  OpenSocialAPILoader::USE_SERVER_PROXY = true;
  extapi = ExtAPI::createExtAPI<OpenSocialJSAPI>();
  referrer = rt::make<OpenSocialReferrer>();
  privileges = rt::make<OpenSocialPrivileges>();
  users = makeUsers();
  viral = makeViral();
  if (!hasShop) payment = makePayment();
  async->done(INIT_ASYNC_SOCIAL);
}

rt::Ref<Users> OpenSocial::makeUsers() { return rt::make<OpenSocialUsers>(); }
rt::Ref<Viral> OpenSocial::makeViral() { return rt::make<OpenSocialViral>(); }
rt::Ref<Payment> OpenSocial::makePayment() { return rt::make<OpenSocialPayment>(); }

void OpenSocial::destroy() {
  SNS::destroy();
  OpenSocialAPILoader::RPC_ENDPOINT.clear();
  OpenSocialAPILoader::SECURITY_TOKEN.clear();
  OpenSocialAPILoader::USE_SERVER_PROXY = false;
  OpenSocialUsersLoader::PAGE_IS_SILENT = false;
}

}  // namespace social
