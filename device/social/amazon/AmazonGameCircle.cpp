#include "device/social/amazon/AmazonGameCircle.h"

#include <stdexcept>

#include "core/utils/Console.h"
#include "core/utils/Platform.h"
#include "device/application/Device.h"

namespace device {

void AmazonGameCircle::initialize_() {
  if (!core::Platform::android() || !Device::isAmazonKindle()) {
    throw std::logic_error("AmazonGameCircle._initialize on not kindle device");
  }
  amazonSdk_ = rt::make<AmazonSDK>();
  amazonSdk_->initialize();
  amazonSdk_->listen(AmazonSDKEvent::EV_GAMES_INITED, this, &AmazonGameCircle::onAuthDone);
  for (const char* failure :
       {AmazonSDKEvent::EV_GAMES_FAIL, AmazonSDKEvent::EV_CONNECT_FAIL, AmazonSDKEvent::EV_AUTH_TOKEN_FAIL,
        AmazonSDKEvent::EV_PROFILE_FAILED, ANEvent::EXCEPTION}) {
    amazonSdk_->listen(failure, this, &AmazonGameCircle::onAuthFail);
  }
  supportedLoginProviders.emplace_back(LOGIN_PROVIDER_AMAZON);
}

void AmazonGameCircle::onAuthDone() {
  core::log("onAuthDone");
  active = true;
  completeAuth();
}

bool AmazonGameCircle::fillStartupRequestData(rt::Map& data) {
  data.set("amazon_token", amazonSdk_->token());
  if (const rt::Value& profile = amazonSdk_->profile(); profile.toBool()) {
    data.set("amazon_name", profile["name"]);
    data.set("amazon_id", profile["id"]);
  }
  core::log("AmazonGameCircle.getStartupRequestData: use Amazon");
  return true;
}

void AmazonGameCircle::logout(bool forget) {
  if (amazonSdk_) amazonSdk_->logout();
  MobileDeviceExternalProvider::logout(forget);
}

void AmazonGameCircle::destroy() {
  if (auto former = std::exchange(amazonSdk_, nullptr)) {
    former->removeAllEventListeners();
    former->destroy();
  }
  MobileDeviceExternalProvider::destroy();
}

}  // namespace device
