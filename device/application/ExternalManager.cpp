#include "device/application/ExternalManager.h"

#include <stdexcept>

#include "core/external/External.h"
#include "device/cache/URLCache.h"

namespace device {

namespace {

using core::External;

struct Module {
  std::string_view id;
  rt::Value (*get)();
};
constexpr Module MODULES[] = {
    {External::AIR_MODULE_URL_CACHE, []() -> rt::Value { return URLCache::get(); }},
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
  if (External::available()) External::unsubscribe(External::AIR_MODULE_GET, handler());
}

}  // namespace device
