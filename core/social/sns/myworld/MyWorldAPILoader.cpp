#include "core/social/sns/myworld/MyWorldAPILoader.h"

#include <algorithm>

#include "core/application/Settings.h"
#include "core/crypt/MD5.h"
#include "core/social/Social.h"
#include "core/social/sns/myworld/MyWorld.h"
#include "core/utils/BaseUtils.h"
#include "core/utils/Hash.h"

namespace social {

void MyWorldAPILoader::prepareAPI(const std::string& method, const rt::Value& params) {
  const auto& network = dynamic_cast<const MyWorld&>(Social());
  rt::Ref<rt::Map> fields = core::Hash::merge(nullptr, {params});
  fields->set("method", method);
  fields->set("app_id", network.app->id);
  fields->set("session_key", network.sessionKey);
  core::BaseUtils::deleteNulls(fields);  // what isn't sent isn't signed either
  fields->erase("");
  std::vector<std::string> names = core::Hash::keys(fields);
  std::ranges::sort(names);
  std::string text = network.myself->id();
  for (const std::string& name : names) text += name + "=" + (*fields)[name].toText();
  fields->set("sig", core::MD5::hex_md5(text + network.app->publicKey));
  setAPIRequest(core::Settings::addressOf("", core::Settings::myWorldAPI), fields);
}

void MyWorldAPILoader::callAPI(const std::string& method, const rt::Value& params) {
  prepareAPI(method, params);
  start();
}

bool MyWorldAPILoader::handleResponse(const rt::Value& data) {
  const rt::Value& error = data["error"];
  if (error.isEmpty()) {
    response = data;
  } else {
    setError(APILoaderError{.code = error["error_code"].toInt(), .message = error["error_msg"].toText()});
  }
  return true;
}

}  // namespace social
