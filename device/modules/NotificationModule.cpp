#include "device/modules/Modules.h"

namespace device {

namespace {

class NotificationModule : public ExtensionContext {
  rt::Value run(std::string_view function, rt::Arguments) override {
    if (function == "createNotification") return ++lastId_;
    if (function == "enabledRemoteNotificationTypes") return 0;
    return {};
  }

  int lastId_ = 0;
};

}  // namespace

rt::Ref<ExtensionContext> makeNotificationModule() { return rt::make<NotificationModule>(); }

}  // namespace device
