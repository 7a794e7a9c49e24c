#include "device/social/vkontakte/VkontakteExternalProvider.h"

namespace device {

void VkontakteNativeSDK::initialize() {
  open("VkontakteSDK");
  call("init", appID, MIN_TOKEN_LIFETIME);
}

VkontakteExternalProvider::VkontakteExternalProvider() : NetworkProvider(rt::make<VkontakteNativeSDK>()) {
  requiredPermissions = {"friends", "notifications"};
}

rt::Ref<rt::Map> VkontakteExternalProvider::getStartupRequestData() {
  return rt::map({{"access_token", sdk_->accessToken()}});
}

}  // namespace device
