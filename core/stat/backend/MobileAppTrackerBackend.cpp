#include "core/stat/backend/MobileAppTrackerBackend.h"

#include "core/external/External.h"
#include "core/stat/StatEvent.h"
#include "runtime/Members.h"

namespace core {

MobileAppTrackerBackend::MobileAppTrackerBackend(const std::string& advertiser, const std::string& key)
    : StatPartnerBackend(StatEvent::BACKEND_PARTNER_MAT),
      module_(External::call(External::AIR_MODULE_GET, External::AIR_MODULE_MOBILE_APP_TRACKER)) {
  call("init", {advertiser, key});
}

void MobileAppTrackerBackend::assemble() {
  External::subscribe(External::APP_FOREGROUND, {this, &MobileAppTrackerBackend::trackOpen});
}

void MobileAppTrackerBackend::trackInstall() { call("trackInstall", {}); }
void MobileAppTrackerBackend::trackOpen() { call("trackAction", {"open"}); }
void MobileAppTrackerBackend::trackPurchase(double value) {
  call("trackAction", {"purchase", value, "USD", "123", false});
}

void MobileAppTrackerBackend::destroy() {
  if (External::available())
    External::unsubscribe(External::APP_FOREGROUND, {this, &MobileAppTrackerBackend::trackOpen});
  module_ = {};
}

void MobileAppTrackerBackend::call(const char* method, std::vector<rt::Value> arguments) {
  auto function = rt::member(module_, method);
  if (function && function->function()) function->function()->call(arguments);
}

}  // namespace core
