#include "device/modules/Modules.h"

namespace device {

namespace {

class AttributionModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "loadConversion") tell("conversionFailed", "no service");
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeAttributionModule() { return rt::make<AttributionModule>(); }

}  // namespace device
