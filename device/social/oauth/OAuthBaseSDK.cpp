#include "device/social/oauth/OAuthBaseSDK.h"

#include <stdexcept>

#include "core/utils/Console.h"
#include "device/application/Device.h"

namespace device {

rt::HttpFields OAuthBaseSDK::getAuthQuery() const {
  return {{"client_id", appID}, {"redirect_uri", authRedirectURL()}, {"response_type", "code"}};
}

void OAuthBaseSDK::authorize() {
  if (appID.empty()) throw std::logic_error("OAuthBaseSDK.initialize(): You should provide appID");
  std::string url = authBaseURL() + "?" + rt::encodeFields(getAuthQuery());
  core::log("OAuthBaseSDKauthorize: url = " + url);
  destroy();
  webView_ = rt::make<WebView>(url, authStopURLPattern());
  webView_->listen(WebViewEvent::COMPLETE, this, &OAuthBaseSDK::onAuthWebDialogComplete);
  webView_->listen(WebViewEvent::CANCEL, this, &OAuthBaseSDK::onAuthWebDialogCancel);
  webView_->listen(WebViewEvent::FAIL, this, &OAuthBaseSDK::onAuthWebDialogFail);
  webView_->listen(ANEvent::EXCEPTION, this, &OAuthBaseSDK::onException);
  webView_->show();
}

void OAuthBaseSDK::onException() {
  destroy();
  onAuthWebDialogFail();
}

void OAuthBaseSDK::logout() { Device::clearCookies(); }

void OAuthBaseSDK::destroy() {
  if (webView_) std::exchange(webView_, nullptr)->destroy();
}

}  // namespace device
