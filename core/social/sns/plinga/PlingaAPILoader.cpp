#include "core/social/sns/plinga/PlingaAPILoader.h"

#include "core/social/Social.h"
#include "core/social/sns/plinga/PlingaJSAPI.h"

namespace social {

void PlingaAPILoader::prepareAPI(const std::string& method, const rt::Value& params) {
  requestMethod_ = method;
  requestParams_ = params.isEmpty() ? rt::Value(rt::map()) : params;
}

void PlingaAPILoader::load(const rt::Value&, const rt::Value&) {
  auto& page = dynamic_cast<PlingaJSAPI&>(*Social().extapi);
  if (!page.supported) return completeLost();
  page.execAPI(requestMethod_, {requestParams_, PlingaJSAPI::answerTo([self = rt::Ref(this)](const rt::Value& reply) {
                                  self->onJSAPIResponse(reply);
                                })});
}

void PlingaAPILoader::onJSAPIResponse(const rt::Value& reply) {
  completeFromPage(reply.isEmpty() ? rt::Value(rt::map()) : reply);
}

bool PlingaAPILoader::handleResponse(const rt::Value& data) {
  setError(APILoaderError::of(data["error"]));
  if (!error()) response = data;
  return true;
}

}  // namespace social
