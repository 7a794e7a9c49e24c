#include "device/social/google/GooglePlus.h"

#include "core/external/External.h"
#include "core/utils/Console.h"
#include "core/utils/Platform.h"
#include "device/application/AirApplication.h"

namespace device {

using core::External;
using core::log;

void GooglePlus::initialize_() {
  if (enableGooglePlus && core::Platform::android()) {
    googleSDK_ = rt::make<GoogleSDK>();
    emulationSupported = googleSDK_->emulationSupported;
    googleSDK_->initialize();
    googleSDK_->listen(GoogleSDKEvent::EV_CONNECTED, this, &GooglePlus::onConnected);
    googleSDK_->listen(GoogleSDKEvent::EV_CONNECT_FAIL, this, &GooglePlus::onFail);
    googleSDK_->listen(GoogleSDKEvent::EV_AUTH_TOKEN_READY, this, &GooglePlus::onTokenReady);
    googleSDK_->listen(GoogleSDKEvent::EV_AUTH_TOKEN_FAIL, this, &GooglePlus::onFail);
    googleSDK_->listen(ANEvent::EXCEPTION, this, &GooglePlus::onException);
    supportedLoginProviders.emplace_back(LOGIN_PROVIDER_GOOGLE_PLUS);
  }
  AirApplication::addEventListener(External::APP_BACKGROUND, {this, &GooglePlus::onBackground});
  AirApplication::addEventListener(External::APP_FOREGROUND, {this, &GooglePlus::onForeground});
}

void GooglePlus::destroy() {
  if (auto former = std::exchange(googleSDK_, nullptr)) {
    former->removeAllEventListeners();
    former->destroy();
  }
  AirApplication::removeEventListener(External::APP_BACKGROUND, {this, &GooglePlus::onBackground});
  AirApplication::removeEventListener(External::APP_FOREGROUND, {this, &GooglePlus::onForeground});
  MobileDeviceExternalProvider::destroy();
}

std::string GooglePlus::providerName() const { return isConnected() ? LOGIN_PROVIDER_GOOGLE_PLUS : ""; }

// ---- Login

void GooglePlus::authorize() {
  if (!googleSDK_) return MobileDeviceExternalProvider::authorize();
  if (googleSDK_->isConnected()) {
    googleSDK_->reconnect();
  } else {
    googleSDK_->connect();
  }
}

void GooglePlus::logout(bool forget) {
  if (googleSDK_) {
    googleSDK_->signOut();
    googleSDK_->disconnect();
  }
  MobileDeviceExternalProvider::logout(forget);
}

void GooglePlus::onConnected() {
  active = true;
  if (serverToken.toBool()) {
    log("GooglePlusExternalProvider.onGoogleConnected: completeAuth");
    return completeAuth();
  }
  log("GooglePlusExternalProvider.onGoogleConnected: serverClientId=" + serverClientId);
  if (serverClientId.empty()) {
    log("GooglePlusExternalProvider try use G+ auth, but serverClientId property not set!");
    return failAuth();
  }
  googleSDK_->requestAuthForClient(serverClientId);
}

void GooglePlus::onTokenReady() {
  serverToken = googleSDK_->serverAuthToken;
  userData = googleSDK_->currentPerson();
  completeAuth();
}

void GooglePlus::onFail(SDKEvent& event) {
  if (event.reason == "SERVICE_VERSION_UPDATE_REQUIRED") {
    log("GooglePlusExternalProvider.onGoogleFail reason SERVICE_VERSION_UPDATE_REQUIRED");
  }
  failAuth();
}

bool GooglePlus::fillStartupRequestData(rt::Map& data) {
  if (!googleSDK_) return false;
  data.set("google_token", serverToken);
  if (userData.toBool()) {
    data.set("google_name", userData["name"]);
    for (const char* field : {"photo", "profile_url", "birthday"}) {
      if (userData[field].toBool()) data.set(std::string("google_") + field, userData[field]);
    }
  }
  log("GooglePlusExternalProvider.getStartupRequestData: use Google+");
  return true;
}

// ---- Background and return

void GooglePlus::onBackground() { log("GooglePlusExternalProvider.onBackground"); }

void GooglePlus::onForeground() {
  log("GooglePlusExternalProvider.onForeground");
  if (!googleSDK_) return;
  if (!googleSDK_->isConnected()) {
    if (hasCompleted()) googleSDK_->connect();
  } else if (!googleSDK_->isSignedIn()) {
    googleSDK_->disconnect();
    tell(AUTH_SIGNED_OUT);
  }
}

// ---- Achievements and leaderboards

void GooglePlus::showLeaderboards() {
  if (isConnected()) googleSDK_->showLeaderboards();
}
void GooglePlus::showAchievements() {
  if (isConnected()) googleSDK_->showAchievements();
}
void GooglePlus::showSingleLeaderboard(const std::string& board) {
  if (isConnected()) googleSDK_->showSingleLeaderboard(board);
}
void GooglePlus::sendAchievement(const std::string& id) {
  if (isConnected()) googleSDK_->sendAchievement(id);
}
void GooglePlus::sendTopScores(const std::string& board, double score) {
  if (isConnected()) googleSDK_->sendTopScores(board, score);
}

}  // namespace device
