#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace device {

// The phone that this computer passes for: what `core::Platform` is told, and what the stand-ins for the native modules
// answer. Nobody else needs to know that there is no phone.
struct Profile {
  enum class Store : uint8_t { StoreKit, GooglePlay, Amazon };

  std::string_view name;
  std::string_view system;
  std::string_view runtime;       // the manufacturer as the platform tells it
  std::string_view manufacturer;  // of the device; Amazon's are told by it
  Store store;

  static const Profile& current();
  // "ios", "android", "amazon" or "emulator". Throws for any other name. Choose before anything else of the device is
  // used.
  static void use(std::string_view name);
};

}  // namespace device
