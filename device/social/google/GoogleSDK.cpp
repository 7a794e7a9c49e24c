#include "device/social/google/GoogleSDK.h"

#include <algorithm>
#include <array>

#include "core/utils/Console.h"

namespace device {

void GoogleSDK::initialize() {
  context = createCoreContext("GoogleSDK");
  for (const char* type : {GoogleSDKEvent::EV_CONNECTED, GoogleSDKEvent::EV_CONNECT_FAIL,
                           GoogleSDKEvent::EV_AUTH_TOKEN_READY, GoogleSDKEvent::EV_AUTH_TOKEN_FAIL}) {
    context->listen(type, this, &GoogleSDK::relay);
  }
  core::log("GoogleSDK.initialize");
  call("init");
}

void GoogleSDK::relay(ANEvent& event) {
  if (event.type() == GoogleSDKEvent::EV_AUTH_TOKEN_READY) {
    serverAuthToken = rt::fromValue<std::string>(callOrTell("getAdditionalAuthToken"));
  }
  dispatch<SDKEvent>(event.type(), rt::fromValue<std::string>(event.data["reason"]));
}

rt::Value GoogleSDK::emucall(std::string_view function, rt::Arguments arguments) {
  static constexpr std::array GRANTED = {
      "connect",       "disconnect",          "reconnect",        "isConnected",      "requestAuthForClient",
      "signOut",       "revokeAndDisconnect", "showAchievements", "showLeaderboards", "sendAchievement",
      "sendTopScores", "isSignedIn"};
  if (function == "init") {
    serverAuthToken = "emulated";
    return {};
  }
  if (std::ranges::find(GRANTED, function) != GRANTED.end()) return true;
  return ANE::emucall(function, arguments);
}

}  // namespace device
