#include "core/social/sns/fotostrana/FotoStrana.h"

#include "core/social/base/Privileges.h"
#include "core/social/base/Referrer.h"
#include "core/social/loader/APILoader.h"
#include "core/social/sns/fotostrana/FotoStranaJSAPI.h"
#include "core/social/sns/fotostrana/FotoStranaPayment.h"
#include "core/social/sns/fotostrana/FotoStranaUsers.h"
#include "core/social/sns/fotostrana/FotoStranaViral.h"

namespace social {

void FotoStrana::assemble() {
  SNS::assemble();
  APILoader::API_SERVER = rt::fromValue<std::string>(initialSNSParams["apiUrl"]);
  app->installed = initialSNSParams["isAppUser"].toInt() != 0;
  feature->wall = feature->widget = feature->friendRequest = feature->gatewayBalance = feature->userBalance =
      feature->multiFriendRequest = true;

  extapi = ExtAPI::createExtAPI<FotoStranaJSAPI>();
  referrer = rt::make<Referrer>();
  referrer->setOwnerUserID(rt::fromValue<std::string>(initialSNSParams["userId"]));
  privileges = rt::make<Privileges>();
  users = rt::make<FotoStranaUsers>();
  viral = rt::make<FotoStranaViral>();
  if (!hasShop) payment = rt::make<FotoStranaPayment>();
  async->done(INIT_ASYNC_SOCIAL);
}

}  // namespace social
