#include "device/modules/Modules.h"

namespace device {

namespace {

class HelpshiftModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "getNotificationCount") return 0;
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeHelpshiftModule() { return rt::make<HelpshiftModule>(); }

}  // namespace device
