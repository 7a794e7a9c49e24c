#include "device/helpshift/HelpshiftSDKConfig.h"

#include "core/utils/Platform.h"

namespace device {

rt::Ref<rt::Map> HelpshiftSDKConfig::config() const {
  static constexpr const char* CONTACT_US[] = {"ALWAYS", "NEVER", "AFTER_VIEWING_FAQS",
                                               "AFTER_MARKING_ANSWER_UNHELPFUL"};
  bool isAndroid = core::Platform::android();
  auto options = rt::map();
  auto addFlag = [&](const char* name, bool isOn) {
    if (isOn) options->set(name, isAndroid ? rt::Value(true) : rt::Value("YES"));
  };
  if (enableContactUs != ENABLE_CONTACT_US_ALWAYS) {
    options->set("enableContactUs",
                 isAndroid ? rt::Value(enableContactUs) : rt::Value(CONTACT_US[enableContactUs & 3]));
  }
  addFlag("gotoConversationAfterContactUs", gotoConversationAfterContactUs);
  addFlag("requireEmail", requireEmail);
  addFlag("hideNameAndEmail", hideNameAndEmail);
  if (!conversationPrefillText.empty()) options->set("conversationPrefillText", conversationPrefillText);
  addFlag("enableFullPrivacy", enableFullPrivacy);
  addFlag("showSearchOnNewConversation", showSearchOnNewConversation);
  if (!enableInAppNotification) options->set("enableInAppNotification", false);
  if (enableDialogUIForTablets) options->set("enableDialogUIForTablets", true);
  addFlag("presentFullScreenOniPad", presentFullScreenOniPad);
  if (metadata || !tags.empty()) {
    auto custom = metadata ? metadata : rt::map();
    if (!tags.empty()) custom->set("hs-tags", rt::list({tags.begin(), tags.end()}));
    options->set("hs-custom-metadata", custom);
  }
  return options;
}

}  // namespace device
