#pragma once

#include "poker/core/account/UserAvatarNameCustomizer_.h"

namespace poker {

// On phones, of those who sign in with a device only guests choose name and face; all others have theirs already.
class UserAvatarNameCustomizer : public UserAvatarNameCustomizer_ {
  RT_CLASS(UserAvatarNameCustomizer, UserAvatarNameCustomizer_)
 public:
  bool enabled() const override;
  std::string nameRange() const override;
};

}  // namespace poker
