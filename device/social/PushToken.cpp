#include "device/social/PushToken.h"

#include "core/utils/Console.h"
#include "core/utils/Credentials.h"
#include "core/utils/Platform.h"
#include "device/application/Device.h"
#include "device/social/ZirizuVizApplication.h"

namespace device {

const std::string& PushToken::refreshed() {
  try {
    if (Device::isPureAndroid()) token_ = Device::GCMRegId();
  } catch (const std::exception& error) {
    core::log(std::string("PushToken: the device has none: ") + error.what());
  }
  return token_;
}

void PushToken::send() {
  if (token_.empty()) return;
  const rt::Value& social = core::Platform::extparams()["social"];
  std::string saved = rt::fromValue<std::string>(social["device"]["pusht"]);
  core::log("ZirizuVizApplication.populateRemoteNotificationToken: $serverSavedToken=" + core::masked(saved));
  if (saved == token_) return;
  core::log("ZirizuVizApplication.populateRemoteNotificationToken: pushing token to server's /push_token");
  loader_ = rt::make<core::UniLoader>("/social/device/push_token",
                                      rt::map({{"token", token_},
                                               {"AUTH", rt::fromValue<std::string>(social["AUTH"])},
                                               {"device", Device::id()},
                                               {"env", ZirizuVizApplication::environment()}}));
  loader_->start();
}

void PushToken::destroy() {
  if (loader_) std::exchange(loader_, nullptr)->destroy();
}

}  // namespace device
