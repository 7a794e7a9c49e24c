#include "device/modules/Modules.h"

namespace device {

namespace {

class FacebookModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "init") tell("sdk_initialized");
    if (function == "fetchDeferredAppLink") tell("deferredAppLink", rt::map({{"result", false}}));
    if (function == "authorize") tell("login_failed");
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeFacebookModule() { return rt::make<FacebookModule>(); }

}  // namespace device
