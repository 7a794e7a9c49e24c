#pragma once

#include "core/social/opensocial/OpenSocialViral.h"

namespace social {

// Gives friend requests a link that leads back into the game with the referral data.
class YahooViral : public OpenSocialViral {
  RT_CLASS(YahooViral, OpenSocialViral)
 protected:
  void assemble() override;
  void publishInvite(ViralRequest& request) override { extPublishInvite(request, rt::list({"VIEWER_FRIENDS"})); }
  void publishRequest(ViralRequest& request) override;
};

}  // namespace social
