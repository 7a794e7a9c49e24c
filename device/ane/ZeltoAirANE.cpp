#include "device/ane/ZeltoAirANE.h"

#include "core/utils/Console.h"
#include "device/modules/Modules.h"

namespace device {

namespace {

std::map<std::string, ZeltoAirANE::Maker>& replaced() {
  static auto* makers = new std::map<std::string, ZeltoAirANE::Maker>;
  return *makers;
}

}  // namespace

rt::Ref<ExtensionContext> ZeltoAirANE::createExtensionContext(const std::string& extensionId,
                                                              const std::string& module) {
  if (core::Console::debugTrace) {
    core::Console::debugTrace("ZeltoAirANE: creating extension Module=" + module + ", ID=" + extensionId);
  }
  if (auto found = replaced().find(module); found != replaced().end()) return found->second();
  return openModule(module);
}

void ZeltoAirANE::replace(const std::string& module, Maker maker) {
  if (maker) {
    replaced()[module] = std::move(maker);
  } else {
    replaced().erase(module);
  }
}

}  // namespace device
