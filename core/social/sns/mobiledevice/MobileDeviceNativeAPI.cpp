#include "core/social/sns/mobiledevice/MobileDeviceNativeAPI.h"

#include "core/social/sns/ILoginProvider.h"

namespace social {

void MobileDeviceNativeAPI::assemble() {
  rt::Value answer = currentLoginProvider();
  const auto* provider = answer.as<ILoginProvider>();
  if (!provider) return;
  sdk = provider->sdk();
  userIDPrefix = provider->userIDPrefix();
}

}  // namespace social
