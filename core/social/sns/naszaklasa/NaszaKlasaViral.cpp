#include "core/social/sns/naszaklasa/NaszaKlasaViral.h"

#include "core/social/Social.h"
#include "core/social/opensocial/OpenSocialJSAPI.h"
#include "core/utils/BaseUtils.h"

namespace social {

namespace {

constexpr int PIECE = 50;
constexpr int MOST_PIECES = 30;

rt::Value piecesOf(const std::string& refdata) {
  return core::BaseUtils::splitStringToQuery(refdata, PIECE, MOST_PIECES, "refdata");
}

}  // namespace

void NaszaKlasaViral::assemble() {
  OpenSocialViral::assemble();
  INVITE_TEXT_MAX = 1000;
  NOTIFICATION_TEXT_MAX = 250;
  ACTIVITY_TITLE_MAX = 250;
  tellsPostID = false;
  ViralRequest::REFDATA_MAXLEN[INVITE] = 20 * PIECE;
}

bool NaszaKlasaViral::canPublishFlow(const std::string& channel, const std::string& target) const {
  if (!OpenSocialViral::canPublishFlow(channel, target)) return false;
  return channel != FRIEND_REQUEST ||
         (target != Social().myself->id() && appFriendCheckFunction && appFriendCheckFunction(target));
}

void NaszaKlasaViral::publishInvite(ViralRequest& request) {
  if (!requireDialogs(request)) return;
  auto& container = dynamic_cast<OpenSocialJSAPI&>(*Social().extapi);
  container.execAPI("nk.requestInviteFriends", {request.normalizedText(INVITE_TEXT_MAX), piecesOf(request.bindata),
                                                OpenSocialJSAPI::answerTo(onInvite(request))});
}

void NaszaKlasaViral::publishStream(ViralRequest& request) {
  extPublishActivity(request, rt::map({{"title", request.normalizedCombinedText(ACTIVITY_TITLE_MAX)}}));
}

void NaszaKlasaViral::publishRequest(ViralRequest& request) {
  OpenSocialViral::publishRequest(request);
  rt::Value extra;
  if (!request.bindata.empty()) extra = rt::map({{"nk_opt_url_params", piecesOf(request.bindata)}});
  extPublishRequestViaSendMessage(request, extra);
}

}  // namespace social
