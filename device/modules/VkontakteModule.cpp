#include "device/modules/Modules.h"

namespace device {

namespace {

class VkontakteModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "authorize") tell("auth_failed");
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeVkontakteModule() { return rt::make<VkontakteModule>(); }

}  // namespace device
