#pragma once

#include "core/social/base/Referrer.h"

namespace social {

// The container hands back what the post that brought the player carried: whole, or in the pieces in which it went out.
class OpenSocialReferrer : public Referrer {
  RT_CLASS(OpenSocialReferrer, Referrer)
 protected:
  void assemble() override;
};

}  // namespace social
