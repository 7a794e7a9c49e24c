#include "core/social/sns/MobileDevice.h"

#include <algorithm>
#include <cctype>

#include "core/external/External.h"
#include "core/social/base/Privileges.h"
#include "core/social/base/Referrer.h"
#include "core/social/base/Users.h"
#include "core/social/sns/ILoginProvider.h"
#include "core/social/sns/MobileDeviceNativeAPI.h"

using core::External;

namespace social {

namespace {

// Of "google:" in an id; 0 without such a beginning.
size_t prefixLength(const std::string& id) {
  auto end = std::ranges::find_if(id, [](unsigned char c) { return !std::isalnum(c) && c != '_'; });
  return end == id.begin() || end == id.end() || *end != ':' ? 0 : static_cast<size_t>(end - id.begin()) + 1;
}

}  // namespace

void MobileDevice::assemble() {
  SNS::assemble();
  if (External::available()) {
    rt::Value answer = External::call(External::AIR_SOCIAL_GET_PROVIDER);
    if (const auto* provider = answer.as<ILoginProvider>()) auth = provider->loginProviderName();
  }
  extapi = rt::make<MobileDeviceNativeAPI>();
  referrer = rt::make<Referrer>();
  privileges = rt::make<Privileges>();
  users = rt::make<Users>();
  feature->invite = false;
  async->done(INIT_ASYNC_SOCIAL);
  async->done(INIT_ASYNC_REFERRER);  // nothing waits for the referral data
}

std::string MobileDevice::exportViralID(const std::string& id) const { return id.substr(prefixLength(id)); }

std::string MobileDevice::importViralID(const std::string& id) const {
  const auto* account = dynamic_cast<const MobileDeviceNativeAPI*>(extapi.get());
  return account && prefixLength(id) == 0 ? account->userIDPrefix + id : id;
}

}  // namespace social
