#include "device/modules/Modules.h"

namespace device {

namespace {

class GameKitModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "isSupported" || function == "isLocalPlayerAuthenticated") return false;
    if (function == "authenticateLocalPlayer") tell("auth_failed");
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeGameKitModule() { return rt::make<GameKitModule>(); }

}  // namespace device
