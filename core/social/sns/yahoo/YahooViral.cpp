#include "core/social/sns/yahoo/YahooViral.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "runtime/net/Http.h"

namespace social {

void YahooViral::assemble() {
  OpenSocialViral::assemble();
  NOTIFICATION_TITLE_MAX = 19;
  ACTIVITY_TITLE_MAX = 21;
  ACTIVITY_TEXT_MAX = 140;
}

void YahooViral::publishRequest(ViralRequest& request) {
  OpenSocialViral::publishRequest(request);
  auto message = rt::map({{"type", "NOTIFICATION"}});
  if (!request.bindata.empty()) {
    const std::string launch = core::AnyJSON::encode(rt::map({{"refdata", rt::encodeUriComponent(request.bindata)}}));
    message->set("urls",
                 rt::list({rt::map({{"type", "canvas"}, {"value", Social().app->url + "?appParams=" + launch}})}));
  }
  publishRequestViaRPCMessagesSend(request, rt::map({{"message", message}}));
}

}  // namespace social
