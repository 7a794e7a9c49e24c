#pragma once

#include "core/social/viral/Viral.h"

namespace social {

// Invites contacts in the messenger by a message to each. Other posts aren't supported.
class LumzoViral : public Viral {
  RT_CLASS(LumzoViral, Viral)
 protected:
  void publishInvite(ViralRequest& request) override;

 private:
  void onSent(const rt::Ref<ViralRequest>& request, std::vector<std::string> reached);
};

}  // namespace social
