#include "core/social/sns/MobileDeviceNativeAPI.h"

#include "core/external/External.h"
#include "core/social/sns/ILoginProvider.h"

using core::External;

namespace social {

void MobileDeviceNativeAPI::assemble() {
  if (!External::available()) return;
  rt::Value answer = External::call(External::AIR_SOCIAL_GET_PROVIDER);
  auto* provider = answer.as<ILoginProvider>();
  if (!provider) return;
  sdk = provider->sdk();
  userIDPrefix = provider->userIDPrefix();
}

}  // namespace social
