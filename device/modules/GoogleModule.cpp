#include "device/modules/Modules.h"

namespace device {

namespace {

class GoogleModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "isConnected" || function == "isSignedIn") return false;
    if (function == "connect" || function == "reconnect") tell("ev_google_connect_fail");
    return {};
  }
};

}  // namespace

rt::Ref<ExtensionContext> makeGoogleModule() { return rt::make<GoogleModule>(); }

}  // namespace device
