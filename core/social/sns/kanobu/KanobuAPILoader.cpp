#include "core/social/sns/kanobu/KanobuAPILoader.h"

#include "core/crypt/MD5.h"
#include "core/social/Social.h"
#include "core/social/sns/kanobu/Kanobu.h"
#include "core/social/sns/texts.h"
#include "core/utils/ArrayUtils.h"
#include "core/utils/BaseUtils.h"
#include "core/utils/Hash.h"

namespace social {

namespace {

constexpr auto POSTED = core::setOf("invite/create_by_sid", "invite/create_multi_by_sid", "activity/create_by_sid");

}  // namespace

void KanobuAPILoader::prepareAPI(const std::string& method, const rt::Value& params) {
  const auto& network = dynamic_cast<const Kanobu&>(Social());
  rt::Ref<rt::Map> fields = core::Hash::merge(nullptr, {params});
  fields->set("app_id", network.app->id);
  fields->set("cli_auth", 1);
  if ((*fields)["sid"].isEmpty()) fields->set("sid", network.sessionId);
  core::BaseUtils::deleteNulls(fields);
  if (!fields->has("sig")) {
    auto counted = rt::map();
    for (const auto& [name, value, erased] : *fields) {
      if (!name.starts_with('_')) counted->set(name, value);
    }
    fields->set("sig", core::MD5::hex_md5(signedText(*counted) + network.sessionKey));
  }
  setAPIRequest(API_SERVER + method, fields, rt::map({{"httpMethod", POSTED.has(method) ? "POST" : "GET"}}));
}

bool KanobuAPILoader::handleResponse(const rt::Value& data) {
  setError(APILoaderError::of(data["error"], "code", "message"));
  if (!error()) response = data;
  return true;
}

}  // namespace social
