#include "device/social/myworld/MyWorldExternalProvider.h"

#include <array>

#include "core/application/Settings.h"

namespace device {

namespace {

using Event = MyWorldSDKEvent;
constexpr std::array ENDS = {Event::AUTH_COMPLETE, Event::AUTH_FAILED, Event::AUTH_CANCEL};

}  // namespace

void MyWorldExternalProvider::authorize() {
  if (appID().empty() || core::Settings::myWorldHost.empty()) return tell(AUTH_FAILED, REASON_ERROR);
  sdk_->appID = appID();
  for (const char* type : ENDS) sdk_->listen(type, this, &MyWorldExternalProvider::onEnd);
  sdk_->authorize();
}

void MyWorldExternalProvider::onEnd(SDKEvent& event) {
  for (const char* type : ENDS) sdk_->unlisten(type, this, &MyWorldExternalProvider::onEnd);
  if (event.type() == Event::AUTH_COMPLETE) return tell(AUTH_COMPLETE);
  tell(AUTH_FAILED, event.type() == Event::AUTH_CANCEL ? REASON_CANCELLED : REASON_ERROR);
}

void MyWorldExternalProvider::logout(bool forget) {
  if (forget) sdk_->logout();
  tell(LOGOUT_COMPLETE);
}

void MyWorldExternalProvider::destroy() {
  if (auto former = std::exchange(sdk_, nullptr)) former->destroy();
}

}  // namespace device
