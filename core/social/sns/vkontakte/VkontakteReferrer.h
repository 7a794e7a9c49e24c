#pragma once

#include "core/social/base/Referrer.h"

namespace social {

// Reads from VKontakte's launch parameters how the player came.
class VkontakteReferrer : public Referrer {
  RT_CLASS(VkontakteReferrer, Referrer)
 public:
  VkontakteReferrer();
  // Where nobody's page was open, the one who led him here.
  const std::string& ownerUserID() const override {
    return Referrer::ownerUserID().empty() ? contextUserID : Referrer::ownerUserID();
  }
};

}  // namespace social
