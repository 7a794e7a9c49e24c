#pragma once

#include "core/social/sns/mobiledevice/MobileDeviceAPILoader.h"

namespace social {

// Calls the messenger's interface for applications.
class LumzoAPILoader : public MobileDeviceAPILoader {
  RT_CLASS(LumzoAPILoader, MobileDeviceAPILoader)
 public:
  using MobileDeviceAPILoader::MobileDeviceAPILoader;

  // Without an address of the messenger's interface nothing is prepared.
  void prepareAPI(const std::string& method, const rt::Value& fields = {}) override;

 protected:
  bool handleResponse(const rt::Value& data) override;
};

}  // namespace social
