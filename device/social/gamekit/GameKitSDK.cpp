#include "device/social/gamekit/GameKitSDK.h"

#include "core/encode/Base64.h"
#include "core/utils/Console.h"

namespace device {

namespace {

std::string bytesOf(const rt::Value& value) {
  auto* bytes = value.as<rt::Bytes>();
  return bytes ? bytes->data : std::string();
}

}  // namespace

std::string GameKitVerificationSignature::signatureString() const {
  using core::Base64;
  return Base64::encode(publicKeyUrl) + "." + Base64::encode(signature) + "." + Base64::encode(salt) + "." +
         rt::Value(timestamp).toText();
}

void GameKitSDK::initialize() {
  context = createCoreContext("GameKit");
  context->listen(GameKitSDKEvent::EV_AUTH_COMPLETE, this, &GameKitSDK::onAuth);
  context->listen(GameKitSDKEvent::EV_AUTH_FAILED, this, &GameKitSDK::onAuth);
  context->listen(GameKitSDKEvent::EV_SIGNATURE_READY, this, &GameKitSDK::onSignature);
  context->listen(GameKitSDKEvent::EV_SIGNATURE_FAILED, this, &GameKitSDK::onSignature);
  context->listen(GameKitAvatarEvent::EV_AVATAR_READY, this, &GameKitSDK::onAvatar);
  context->listen(GameKitAvatarEvent::EV_AVATAR_FAILED, this, &GameKitSDK::onAvatar);
}

void GameKitSDK::onAuth(ANEvent& event) {
  verificationSignature.reset();
  dispatch<SDKEvent>(event.type());
}

void GameKitSDK::onSignature(ANEvent& event) {
  if (event.type() == GameKitSDKEvent::EV_SIGNATURE_READY && event.data.toBool()) {
    core::log("GameKitSDK: construct verification signature");
    verificationSignature = {.publicKeyUrl = rt::fromValue<std::string>(event.data["publicKeyUrl"]),
                             .signature = bytesOf(event.data["signature"]),
                             .salt = bytesOf(event.data["salt"]),
                             .timestamp = event.data["timestamp"].toNumber()};
  }
  dispatch<SDKEvent>(event.type());
}

void GameKitSDK::onAvatar(ANEvent& event) {
  bool isReady = event.type() == GameKitAvatarEvent::EV_AVATAR_READY;
  avatar_key = isReady ? rt::fromValue<std::string>(event.data["key"]) : "";
  avatar_img = isReady ? rt::Ref(event.data["img"].as<rt::Bytes>()) : nullptr;
  dispatch<SDKEvent>(event.type());
}

rt::Value GameKitSDK::emucall(std::string_view function, rt::Arguments arguments) {
  if (function == "isSupported" || function == "isLocalPlayerAuthenticated") return false;
  if (function == "getLocalPlayer") return rt::map();
  for (const char* silent : {"authenticateLocalPlayer", "logout", "generateVerificationSignature", "requestAvatar"}) {
    if (function == silent) return {};
  }
  return ANE::emucall(function, arguments);
}

}  // namespace device
