#pragma once

#include <string>

#include "runtime/Value.h"

namespace social {

// The account with which the player signed in. The device layer answers `External::AIR_SOCIAL_GET_PROVIDER` with it.
class ILoginProvider {
 public:
  virtual std::string loginProviderName() const = 0;  // "Guest"; see `MobileDevice`
  virtual std::string userIDPrefix() const = 0;       // of the game's user ids, such as "google:"; may be empty
  virtual rt::Ref<rt::Object> sdk() const = 0;        // the network's native module; may be null

 protected:
  ~ILoginProvider() = default;
};

// Nothing where no device layer answers. Read it with `as<ILoginProvider>()`.
rt::Value currentLoginProvider();

}  // namespace social
