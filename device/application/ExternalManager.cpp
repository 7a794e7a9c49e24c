#include "device/application/ExternalManager.h"

#include <stdexcept>

#include "core/external/External.h"
#include "device/cache/URLCache.h"
#include "device/payment/amazon/AmazonPaymentANE.h"
#include "device/payment/android/GooglePlay.h"
#include "device/payment/ios/StoreKit.h"

namespace device {

namespace {

using core::External;

struct Module {
  std::string_view id;
  rt::Value (*get)();
};
constexpr Module MODULES[] = {
    {External::AIR_MODULE_URL_CACHE, []() -> rt::Value { return URLCache::get(); }},
    {External::AIR_MODULE_IOS_STORE_KIT, []() -> rt::Value { return rt::make<StoreKit>(); }},
    {External::AIR_MODULE_ANDROID_GOOGLE_PLAY, []() -> rt::Value { return rt::make<GooglePlay>(); }},
    {External::AIR_MODULE_AMAZON_PAYMENT, []() -> rt::Value { return rt::make<AmazonPaymentANE>(); }},
    {External::AIR_MODULE_MOBILE_APP_TRACKER, []() -> rt::Value { return nullptr; }},  // no build has it
};

rt::Value moduleOf(rt::Arguments arguments) {
  std::string id = arguments.empty() ? "" : arguments[0].toText();
  for (const Module& module : MODULES) {
    if (module.id == id) return module.get();
  }
  throw std::invalid_argument("unknown module: " + id);
}

const rt::Ref<rt::Function>& handler() {
  static auto* function = new rt::Ref<rt::Function>(rt::function(moduleOf));
  return *function;
}

}  // namespace

void ExternalManager::init() { External::subscribe(External::AIR_MODULE_GET, handler()); }

void ExternalManager::destroy() {
  URLCache::get()->finish();
  if (External::available()) External::unsubscribe(External::AIR_MODULE_GET, handler());
}

}  // namespace device
