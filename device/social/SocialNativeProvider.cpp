#include "device/social/SocialNativeProvider.h"

#include "device/application/AirApplication.h"

namespace device {

rt::Ref<rt::Event> ZirizuVizEvent::clone() const {
  auto copy = rt::make<ZirizuVizEvent>(type(), reason);
  copy->data = data;
  copy->shouldNotifyUser = shouldNotifyUser;
  copy->userTitle = userTitle;
  copy->userMessage = userMessage;
  return copy;
}

const std::string& SocialNativeProvider::appID() const { return AirApplication::DEV() ? devAppID : productionAppID; }

void SocialNativeProvider::initialize() {
  if (!std::exchange(isInitialized_, true)) initialize_();
}

void SocialNativeProvider::tell(const char* type, const std::string& reason) { dispatch<ZirizuVizEvent>(type, reason); }

}  // namespace device
