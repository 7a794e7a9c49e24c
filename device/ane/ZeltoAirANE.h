#pragma once

#include <functional>
#include <string>

#include "device/ane/ExtensionContext.h"

namespace device {

// Opens the modules of the native extension. On a computer these are the stand-ins of `device/modules/`.
struct ZeltoAirANE {
  ZeltoAirANE() = delete;

  // Null for a module that the device doesn't have.
  static rt::Ref<ExtensionContext> createExtensionContext(const std::string& extensionId,
                                                          const std::string& module = {});

  // Opens something else in a module's place from now on; without a function, the module itself again.
  using Maker = std::function<rt::Ref<ExtensionContext>()>;
  static void replace(const std::string& module, Maker maker);
};

}  // namespace device
