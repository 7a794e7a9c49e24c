#pragma once

#include "device/social/NetworkSDK.h"

namespace device {

class VkontakteNativeSDK : public NetworkSDK {
  RT_CLASS(VkontakteNativeSDK, NetworkSDK)
 public:
  static constexpr int MIN_TOKEN_LIFETIME = 7200;  // seconds

  VkontakteNativeSDK() : NetworkSDK("vk") {}
  void initialize() override;
};

// Login with VKontakte.
class VkontakteExternalProvider : public NetworkProvider {
  RT_CLASS(VkontakteExternalProvider, NetworkProvider)
 public:
  VkontakteExternalProvider();

  std::string name() const override { return "Vkontakte"; }
  std::string domainName() const override { return "vkontakte"; }
  rt::Ref<rt::Map> getStartupRequestData() override;
};

}  // namespace device
