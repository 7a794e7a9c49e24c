#include "device/application/Profile.h"

#include <stdexcept>

#include "core/utils/Platform.h"
#include "device/application/Run.h"

namespace device {

namespace {

using enum Profile::Store;

constexpr Profile PROFILES[] = {
    {"ios", "iPhone OS 17.5", "", "", StoreKit},
    {"android", "Linux", "Android Linux", "", GooglePlay},
    {"amazon", "Linux", "Android Linux", "Amazon", Amazon},
    {"emulator", "Windows", core::Platform::EMULATOR, "", GooglePlay},
};

const Profile* used = &PROFILES[0];

}  // namespace

const Profile& Profile::current() { return *used; }

void Profile::use(std::string_view name) {
  for (const Profile& profile : PROFILES) {
    if (profile.name != name) continue;
    used = &profile;
    core::Platform::setRuntime({.kind = "Device",
                                .system = std::string(profile.system),
                                .manufacturer = std::string(profile.runtime),
                                .version = core::Platform::runtime().version,
                                .isDebugger = core::Platform::runtime().isDebugger});
    beginRun();
    return;
  }
  throw std::invalid_argument("There is no profile " + std::string(name));
}

}  // namespace device
