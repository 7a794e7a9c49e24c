#include "device/social/odnoklassniki/OdnoklassnikiExternalProvider.h"

#include "core/utils/Console.h"
#include "device/application/AirApplication.h"

namespace device {

// ---- Module

void OdnoklassnikiNativeSDK::initialize() {
  open("OdnoklassnikiSDK");
  call("init", appID, apiKey);
}

rt::Value OdnoklassnikiNativeSDK::emucall(std::string_view function, rt::Arguments) {
  if (function == "init") return true;
  if (function == "authorize") emulate(AUTH_COMPLETE);
  if (function == "accessToken") return std::string(69, 'e');
  if (function == "accessTokenSecretKey") return std::string(32, 'e');
  return {};
}

// ---- Login

OdnoklassnikiExternalProvider::OdnoklassnikiExternalProvider(std::string devKey, std::string productionKey)
    : NetworkProvider(rt::make<OdnoklassnikiNativeSDK>()),
      devKey_(std::move(devKey)),
      productionKey_(std::move(productionKey)) {
  emulationSupported = true;
  requiredPermissions = {"VALUABLE_ACCESS", "LONG_ACCESS_TOKEN"};
}

const std::string& OdnoklassnikiExternalProvider::apiKey() const {
  return AirApplication::DEV() ? devKey_ : productionKey_;
}

void OdnoklassnikiExternalProvider::initialize_() {
  native()->apiKey = apiKey();
  NetworkProvider::initialize_();
}

rt::Ref<rt::Map> OdnoklassnikiExternalProvider::getStartupRequestData() {
  if (!sdk_) return rt::map();
  core::log("OK Params:");
  return rt::map({{"access_token", native()->accessToken()}, {"session_secret_key", native()->accessTokenSecretKey()}});
}

}  // namespace device
