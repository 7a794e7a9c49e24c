#include "device/modules/Modules.h"

namespace device {

namespace {

class AmazonGameCircleModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "connect") tell("ev_amazon_connection_failed");
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeAmazonGameCircleModule() { return rt::make<AmazonGameCircleModule>(); }

}  // namespace device
