#include "device/modules/Modules.h"

#include <random>

#include "core/crypt/MD5.h"

namespace device {

namespace {

struct Module {
  std::string_view name;
  rt::Ref<ExtensionContext> (*make)();
};
constexpr Module MODULES[] = {
    {"AmazonGameCircle", makeAmazonGameCircleModule},
    {"Attribution", makeAttributionModule},
    {"EditText", makeEditTextModule},
    {"FacebookSDK", makeFacebookModule},
    {"GameKit", makeGameKitModule},
    {"GoogleSDK", makeGoogleModule},
    {"Helpshift", makeHelpshiftModule},
    {"Main", makeMainModule},
    {"Notification", makeNotificationModule},
    {"OdnoklassnikiSDK", makeOdnoklassnikiModule},
    {"Payment", makePaymentModule},
    {"RewardedAds", makeRewardedAdsModule},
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

std::string randomId() {
  std::random_device random;
  std::string bytes;
  for (int i = 0; i < 16; ++i) bytes += static_cast<char>(random());
  return core::MD5::rstr2hex(bytes);
}

}  // namespace device
