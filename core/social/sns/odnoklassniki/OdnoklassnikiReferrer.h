#pragma once

#include "core/social/base/Referrer.h"

namespace social {

// Reads from Odnoklassniki's launch parameters how the player came.
class OdnoklassnikiReferrer : public Referrer {
  RT_CLASS(OdnoklassnikiReferrer, Referrer)
 public:
  OdnoklassnikiReferrer();
};

}  // namespace social
