#include "device/modules/Modules.h"

namespace device {

namespace {

class WebDialogModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "show") tell("fail");
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeWebDialogModule() { return rt::make<WebDialogModule>(); }

}  // namespace device
