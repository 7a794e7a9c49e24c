#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/l10n/PDate.h"
#include "core/social/base/User.h"

namespace social {

// What somebody asked of the player in their network, and waits for.
class ViralFriendRequest : public rt::Object {
 public:
  std::string id;
  rt::Ref<User> from;
  rt::Ref<User> to;
  rt::Value data;  // referral data
  std::string message;
  std::optional<core::PDate> createdTime;
};

// What an `APILoader` of such requests adds.
class IFriendRequestsAPILoader {
 public:
  virtual std::vector<rt::Ref<ViralFriendRequest>> requests() const = 0;

 protected:
  ~IFriendRequestsAPILoader() = default;
};

}  // namespace social
