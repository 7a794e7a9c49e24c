#pragma once

#include "core/social/base/Referrer.h"

namespace social {

// Reads from Facebook's launch parameters how the player came.
class FacebookReferrer : public Referrer {
  RT_CLASS(FacebookReferrer, Referrer)
 public:
  FacebookReferrer();
  bool hasAppRequests() const { return appRequests_ != 0; }  // of others, who wait

 private:
  int32_t appRequests_ = 0;
};

}  // namespace social
