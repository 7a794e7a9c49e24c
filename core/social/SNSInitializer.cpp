#include "core/social/SNSInitializer.h"

#include <stdexcept>

namespace social {

void SNSInitializer::initialize(const rt::Ref<InitUser>& signedIn, const rt::Value& data) {
  const rt::Value& app = data["app"];
  const rt::Value& device = data["device"];
  if (!app.map() || !device.map()) throw std::invalid_argument("SNSInitializer.initialize: no app or device");
  auto text = [](const rt::Value& value) { return rt::fromValue<std::string>(value); };
  user = signedIn;
  name = text(data["provider"]);
  appname = text(app["name"]);
  communityURL = text(app["community_url"]);
  rateURL = text(app["rate_url"]);
  environment = text(device["env"]);
  subenvironment = text(device["subenv"]);
  nativeAppID = text(app[environment]["id"]);
}

}  // namespace social
