#include "core/social/sns/ILoginProvider.h"

#include "core/external/External.h"

using core::External;

namespace social {

rt::Value currentLoginProvider() {
  return External::available() ? External::call(External::AIR_SOCIAL_GET_PROVIDER) : rt::Value();
}

}  // namespace social
