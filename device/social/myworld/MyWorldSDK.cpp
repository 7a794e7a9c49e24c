#include "device/social/myworld/MyWorldSDK.h"

#include "core/application/Settings.h"

namespace device {

using core::Settings;

std::string MyWorldSDK::authBaseURL() const { return "https://" + Settings::myWorldHost + "/oauth/authorize"; }
std::string MyWorldSDK::authRedirectURL() const { return "https://" + Settings::myWorldHost + "/oauth/success.html"; }

std::string MyWorldSDK::authStopURLPattern() const {
  std::string host;
  for (char c : Settings::myWorldHost) host += c == '.' ? std::string("\\.") : std::string(1, c);
  return "https?://" + host + R"(/oauth/success\.html[?#].*)";
}

rt::HttpFields MyWorldSDK::getAuthQuery() const {
  rt::HttpFields query = OAuthBaseSDK::getAuthQuery();
  query.emplace_back("display", "mobile");
  return query;
}

void MyWorldSDK::onAuthWebDialogComplete(WebViewEvent& event) {
  if (event.url.empty()) return dispatch<SDKEvent>(MyWorldSDKEvent::AUTH_FAILED, "Empty response");
  std::string error;
  std::string answer;
  try {
    core::URI uri = event.uri();
    error = rt::fromValue<std::string>((*uri.query())["error"]);
    answer = rt::fromValue<std::string>((*uri.query())["code"]);
  } catch (const std::exception&) {
    error = "Malformed response";
  }
  if (error.empty() && answer.empty()) error = "No data";
  if (!error.empty()) return dispatch<SDKEvent>(MyWorldSDKEvent::AUTH_FAILED, error);
  code = answer;
  dispatch<SDKEvent>(MyWorldSDKEvent::AUTH_COMPLETE);
}

void MyWorldSDK::onAuthWebDialogCancel() { dispatch<SDKEvent>(MyWorldSDKEvent::AUTH_CANCEL, "Cancelled by user"); }

void MyWorldSDK::onAuthWebDialogFail() { dispatch<SDKEvent>(MyWorldSDKEvent::AUTH_FAILED, "Auth failed"); }

}  // namespace device
