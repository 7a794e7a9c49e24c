#include "core/social/opensocial/OpenSocialAPILoader.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/social/sns/texts.h"
#include "runtime/net/Http.h"

using core::AnyJSON;

namespace social {

void OpenSocialAPILoader::prepareAPI(const std::string& method, const rt::Value& params) {
  prepareAPIBatch({{method, params}}, Results::First);
}

void OpenSocialAPILoader::prepareAPIBatch(const std::vector<Query>& queries, Results results) {
  results_ = results;
  auto list = rt::list();
  for (const Query& query : queries) {
    if (USE_SERVER_PROXY) {
      auto pair = rt::list({query.method});
      if (!query.params.isEmpty()) pair->items.push_back(query.params);
      list->items.emplace_back(pair);
    } else {
      auto call = rt::map({{"method", query.method}, {"jsonrpc", "2.0"}, {"id", query.method}});
      if (!query.params.isEmpty()) call->set("params", query.params);
      list->items.emplace_back(call);
    }
  }
  const std::string json = AnyJSON::encode(list);
  if (USE_SERVER_PROXY) {
    return setAPIRequest("/social/opensocial/api_rpc", Social().makeLoaderQuery(rt::map({{"queries", json}})));
  }
  setAPIRequest(RPC_ENDPOINT + "?st=" + rt::encodeUriComponent(SECURITY_TOKEN), json,
                rt::map({{"contentType", "application/json"}}));
}

bool OpenSocialAPILoader::handleResponse(const rt::Value& reply) {
  if (!reply.list()) core::Console::catchError("OpenSocial: response must be an array!");
  auto found = rt::list();
  int number = 0;
  for (const rt::Value& entry : itemsOf(reply)) {
    ++number;
    if (auto refusal = APILoaderError::of(entry["error"], "code", "message")) {
      refusal->message = "[" + std::to_string(number) + "-th request] " + refusal->message;
      setError(refusal);
    } else {
      found->items.push_back(entry["result"].toBool() ? entry["result"] : entry);
    }
  }
  response = results_ == Results::First ? found->items.empty() ? rt::Value() : found->items.front() : rt::Value(found);
  return true;
}

}  // namespace social
