#include "device/modules/Modules.h"

namespace device {

namespace {

struct Module {
  std::string_view name;
  rt::Ref<ExtensionContext> (*make)();
};
constexpr Module MODULES[] = {
    {"AmazonGameCircle", makeAmazonGameCircleModule},
    {"EditText", makeEditTextModule},
    {"FacebookSDK", makeFacebookModule},
    {"GameKit", makeGameKitModule},
    {"GoogleSDK", makeGoogleModule},
    {"Helpshift", makeHelpshiftModule},
    {"Main", makeMainModule},
    {"Notification", makeNotificationModule},
    {"OdnoklassnikiSDK", makeOdnoklassnikiModule},
    {"Payment", makePaymentModule},
    {"VkontakteSDK", makeVkontakteModule},
    {"WebDialog", makeWebDialogModule},
};

}  // namespace

rt::Ref<ExtensionContext> openModule(std::string_view name) {
  for (const Module& module : MODULES) {
    if (module.name == name) return module.make();
  }
  return nullptr;
}

}  // namespace device
