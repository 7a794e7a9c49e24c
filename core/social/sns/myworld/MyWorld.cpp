#include "core/social/sns/myworld/MyWorld.h"

#include "core/social/sns/myworld/MyWorldJSAPI.h"
#include "core/social/sns/myworld/MyWorldPayment.h"
#include "core/social/sns/myworld/MyWorldReferrer.h"
#include "core/social/sns/myworld/MyWorldUsers.h"
#include "core/social/sns/myworld/MyWorldViral.h"
#include "core/social/sns/texts.h"

namespace social {

MyWorldPrivileges::MyWorldPrivileges(const std::string& names) {
  for (const std::string& name : split(names)) {
    notifications_ = notifications_ || name == "notifications" || name == "notification" || name == "notify";
    widget_ = widget_ || name == "widget";
  }
}

void MyWorld::assemble() {
  SNS::assemble();
  auto launch = [this](const char* key) { return rt::fromValue<std::string>(initialSNSParams[key]); };
  sessionKey = launch("session_key");
  if (sessionKey.empty()) sessionKey = rt::fromValue<std::string>(initialSNSInfo["oauth_token"]);
  app->installed = launch("is_app_user") == "1";
  feature->stream = feature->wall = feature->friendRequest = feature->multiFriendRequest = feature->titleEditing =
      feature->widget = true;

  extapi = ExtAPI::createExtAPI<MyWorldJSAPI, MyWorldNativeAPI>();
  referrer = rt::make<MyWorldReferrer>();
  privileges = rt::make<MyWorldPrivileges>(launch("ext_perm"));
  users = rt::make<MyWorldUsers>();
  viral = rt::make<MyWorldViral>();
  if (!hasShop) payment = rt::make<MyWorldPayment>();
  async->done(INIT_ASYNC_SOCIAL);
}

void MyWorld::setPageTitle(const std::string& title) { dynamic_cast<IMyWorldExtAPI&>(*extapi).setPageTitle(title); }

}  // namespace social
