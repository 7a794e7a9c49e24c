#include "core/social/sns/vz/VZViral.h"

#include "core/social/Social.h"
#include "core/social/opensocial/OpenSocialJSAPI.h"

namespace social {

void VZViral::assemble() {
  OpenSocialViral::assemble();
  INVITE_TEXT_MAX = 140;
  ACTIVITY_TITLE_MAX = 150;
  ACTIVITY_TEXT_MAX = 500;
  tellsPostID = false;
  ViralRequest::REFDATA_MAXLEN[INVITE] = 200;
}

void VZViral::publishInvite(ViralRequest& request) {
  if (!requireDialogs(request)) return;
  const rt::Ref<ViralAttachment> picture = request.attachment();
  dynamic_cast<OpenSocialJSAPI&>(*Social().extapi)
      .execAPI("vz.invite.create", {request.bindata, request.normalizedText(INVITE_TEXT_MAX),
                                    picture ? rt::Value(picture->source()) : rt::Value(nullptr)});
}

void VZViral::publishStream(ViralRequest& request) {
  const rt::Ref<ViralLink> link = request.link();
  extPublishActivity(request,
                     rt::map({{"embed", 1}, {"embedLinkName", link ? rt::Value(link->text) : rt::Value(nullptr)}}));
}

void VZViral::publishRequest(ViralRequest& request) {
  OpenSocialViral::publishRequest(request);
  extPublishRequestViaSendMessage(request);
}

}  // namespace social
