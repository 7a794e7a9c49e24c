#pragma once

#include "device/social/NetworkSDK.h"

namespace device {

class OdnoklassnikiNativeSDK : public NetworkSDK {
  RT_CLASS(OdnoklassnikiNativeSDK, NetworkSDK)
 public:
  OdnoklassnikiNativeSDK() : NetworkSDK("ok") { emulationSupported = true; }

  std::string apiKey;

  void initialize() override;
  rt::Value accessTokenSecretKey() { return call("accessTokenSecretKey"); }

 protected:
  rt::Value emucall(std::string_view function, rt::Arguments arguments) override;
};

// Login with Odnoklassniki.
class OdnoklassnikiExternalProvider : public NetworkProvider {
  RT_CLASS(OdnoklassnikiExternalProvider, NetworkProvider)
 public:
  explicit OdnoklassnikiExternalProvider(std::string devKey = {}, std::string productionKey = {});

  const std::string& apiKey() const;  // the one for the servers in use
  std::string name() const override { return "Odnoklassniki"; }
  std::string domainName() const override { return "odnoklassniki"; }
  rt::Ref<rt::Map> getStartupRequestData() override;

 protected:
  void initialize_() override;
  std::string logName() const override { return "OdnoklassExternalProvider"; }

 private:
  OdnoklassnikiNativeSDK* native() const { return static_cast<OdnoklassnikiNativeSDK*>(sdk_.get()); }

  std::string devKey_;
  std::string productionKey_;
};

}  // namespace device
