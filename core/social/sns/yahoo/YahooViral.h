#pragma once

#include "core/social/opensocial/OpenSocialViral.h"

namespace social {

// On Yahoo a message leads back into the game by a link of its own.
class YahooViral : public OpenSocialViral {
  RT_CLASS(YahooViral, OpenSocialViral)
 protected:
  void assemble() override;
  void publishInvite(ViralRequest& request) override { extPublishInvite(request, rt::list({"VIEWER_FRIENDS"})); }
  void publishRequest(ViralRequest& request) override;
};

}  // namespace social
