#include "device/social/SocialNativeProvider.h"

#include "device/application/AirApplication.h"

namespace device {

const std::string& SocialNativeProvider::appID() const { return AirApplication::DEV() ? devAppID : productionAppID; }

void SocialNativeProvider::initialize() {
  if (!std::exchange(isInitialized_, true)) initialize_();
}

void SocialNativeProvider::tell(const char* type, const std::string& reason) { dispatch<ZirizuVizEvent>(type, reason); }

}  // namespace device
