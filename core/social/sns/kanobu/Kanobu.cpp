#include "core/social/sns/kanobu/Kanobu.h"

#include "core/application/Application.h"
#include "core/application/Settings.h"
#include "core/social/base/Privileges.h"
#include "core/social/base/Referrer.h"
#include "core/social/sns/kanobu/KanobuJSAPI.h"
#include "core/social/sns/kanobu/KanobuPayment.h"
#include "core/social/sns/kanobu/KanobuUsers.h"
#include "core/social/sns/kanobu/KanobuViral.h"

using core::Settings;

namespace social {

void Kanobu::assemble() {
  SNS::assemble();
  auto launch = [this](const char* key) { return rt::fromValue<std::string>(initialSNSParams[key]); };
  sessionKey = launch("client_key");
  sessionId = launch("sid");
  app->installed = launch("is_app_user") == "1";
  const Settings::Host& hosts = Settings::kanobuAPI;
  APILoader::API_SERVER =
      Settings::addressOf("", core::Application::DEV() ? hosts.development : hosts.production) + "/0.2/";
  feature->invite = false;
  feature->friendRequest = feature->widget = feature->groups = true;

  extapi = ExtAPI::createExtAPI<KanobuJSAPI>();
  referrer = rt::make<Referrer>();
  privileges = rt::make<Privileges>();
  users = rt::make<KanobuUsers>();
  viral = rt::make<KanobuViral>();
  if (!hasShop) payment = rt::make<KanobuPayment>();
  async->done(INIT_ASYNC_SOCIAL);
}

}  // namespace social
