#include "core/social/sns/odnoklassniki/Odnoklassniki.h"

#include "core/application/Settings.h"
#include "core/social/loader/APILoaderChunked.h"
#include "core/social/sns/odnoklassniki/OdnoklassnikiJSAPI.h"
#include "core/social/sns/odnoklassniki/OdnoklassnikiPayment.h"
#include "core/social/sns/odnoklassniki/OdnoklassnikiReferrer.h"
#include "core/social/sns/odnoklassniki/OdnoklassnikiUsers.h"
#include "core/social/sns/odnoklassniki/OdnoklassnikiViral.h"
#include "core/utils/Platform.h"

namespace social {

void Odnoklassniki::assemble() {
  SNS::assemble();
  auto launch = [this](const char* key) { return rt::fromValue<std::string>(initialSNSParams[key]); };
  app->installed = launch("authorized") == "1";
  APILoaderChunked::IGNORE_CHUNKED_NO_DATA = true;
  APILoader::API_SERVER = launch("api_server");
  if (APILoader::API_SERVER.empty()) {
    APILoader::API_SERVER = core::Settings::addressOf("", core::Settings::odnoklassnikiAPI) + "/";
  }
  if (core::Platform::web()) OdnoklassnikiAPILoader::SECRET_KEY = launch("secret_key");
  sessionKey = launch("session_key");
  sessionSecretKey = launch("session_secret_key");
  accessToken = launch("access_token");
  accessTokenSig = launch("access_token_sig");
  const rt::Value& promo = initialSNSParams["payment_promo_active"];
  paymentPromoActive = promo.toBool() && promo.toText() != "false";
  feature->stream = feature->friendRequest = feature->multiFriendRequest = feature->invitableFriends = feature->groups =
      true;

  extapi = ExtAPI::createExtAPI<OdnoklassnikiJSAPI, OdnoklassnikiNativeAPI>();
  referrer = rt::make<OdnoklassnikiReferrer>();
  privileges = rt::make<OdnoklassnikiPrivileges>();
  users = rt::make<OdnoklassnikiUsers>();
  viral = rt::make<OdnoklassnikiViral>();
  if (!hasShop) payment = rt::make<OdnoklassnikiPayment>();
  async->done(INIT_ASYNC_SOCIAL);
}

void Odnoklassniki::destroy() {
  SNS::destroy();
  APILoaderChunked::IGNORE_CHUNKED_NO_DATA = false;
  OdnoklassnikiAPILoader::SECRET_KEY.clear();
}

}  // namespace social
