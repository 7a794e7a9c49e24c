#pragma once

#include <functional>
#include <string>

namespace device {

// The servers of a development build. Each developer's installation has a host of its own and is set up for one login
// provider.
struct Dev {
  Dev() = delete;

  static void initialize(const std::string& installation);
  static void destroy();
  static const std::string& installation();

  static std::string address();  // "https://mobile.poker." and the development domain
  // The name of the provider that the installation is set up for; empty where the server doesn't tell.
  static void loadInstallationProvider(std::function<void(const std::string& provider)> done);
};

}  // namespace device
