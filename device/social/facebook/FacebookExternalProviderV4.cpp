#include "device/social/facebook/FacebookExternalProviderV4.h"

namespace device {

FacebookExternalProviderV4::FacebookExternalProviderV4() {
  emulationSupported = sdk_->emulationSupported;
  requiredPermissions = {"email", "user_friends"};
}

void FacebookExternalProviderV4::initialize_() {
  sdk_->appID = appID();
  sdk_->initialize();
  sdk_->listen(FacebookSDKEvent::OPEN_SESSION_COMPLETE, this, &FacebookExternalProviderV4::onComplete);
  sdk_->listen(FacebookSDKEvent::OPEN_SESSION_FAILED, this, &FacebookExternalProviderV4::onFailed);
  sdk_->listen(ANEvent::EXCEPTION, this, &FacebookExternalProviderV4::onException);
}

void FacebookExternalProviderV4::logout(bool) {
  sdk_->logout();
  tell(LOGOUT_COMPLETE);
}

rt::Ref<rt::Map> FacebookExternalProviderV4::getStartupRequestData() {
  return rt::map({{"access_token", sdk_->accessToken}, {"access_expires", sdk_->accessExpires}});
}

void FacebookExternalProviderV4::destroy() {
  if (auto former = std::exchange(sdk_, nullptr)) former->destroy();
}

}  // namespace device
