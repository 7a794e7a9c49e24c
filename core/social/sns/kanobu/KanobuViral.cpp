#include "core/social/sns/kanobu/KanobuViral.h"

#include "core/social/sns/kanobu/KanobuAPILoader.h"

namespace social {

void KanobuViral::assemble() {
  Viral::assemble();
  ViralRequest::REFDATA_MAXLEN[ANY_REQUESTS] = MAX_ANCHOR_DATA_LENGTH;
}

void KanobuViral::publishRequest(ViralRequest& request) {
  Viral::publishRequest(request);
  auto loader = rt::make<KanobuAPILoader>();
  loader->onEnd([self = rt::Ref(this), asked = rt::Ref(&request), it = loader.get()] {
    const bool isSent = it->loaded() && !it->error();
    self->viralNotify(isSent ? REQUEST_SUCCESS : REQUEST_FAILED, std::nullopt, asked);
  });
  loader->callAPI("activity/create_by_sid", rt::map({{"action_type", "installgame"}, {"app_data", request.bindata}}));
}

}  // namespace social
