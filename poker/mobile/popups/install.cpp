#include "poker/mobile/Features.h"
#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/popups/AskChipsDisablePopup.h"
#include "poker/mobile/popups/BuddiesPopup.h"
#include "poker/mobile/popups/InvitePopup.h"
#include "poker/mobile/popups/InviteTableNotifyPopup.h"
#include "poker/mobile/popups/InviteTablePopup.h"
#include "poker/mobile/popups/LumzoEngagePopup.h"
#include "poker/mobile/popups/MoneyRewardPopup.h"
#include "poker/mobile/popups/RateMeController.h"
#include "poker/mobile/popups/RatePopup.h"
#include "poker/mobile/popups/SystemMessagePopup.h"
#include "poker/mobile/popups/UpdateVersionPopup.h"

namespace poker {

void installPopups(Features& features) {
  PopupKinds::add<ShowSystemMessage, SystemMessagePopup>(PopupLayer::System);
  PopupKinds::add<ShowMoneyReward, MoneyRewardPopup>(PopupLayer::Stack);
  PopupKinds::add<ShowRate, RatePopup>(PopupLayer::Top, WhenOpen::Keep);
  PopupKinds::add<ShowUpdateVersion, UpdateVersionPopup>(PopupLayer::Top);
  PopupKinds::add<ShowLumzoEngage, LumzoEngagePopup>(PopupLayer::Top);
  PopupKinds::add<ShowAskChipsDisabled, AskChipsDisablePopup>(PopupLayer::Top);
  PopupKinds::add<ShowBuddies, BuddiesPopup>(PopupLayer::Top);
  PopupKinds::add<ShowInvite, InvitePopup>(PopupLayer::Stack);
  PopupKinds::add<ShowTableInvite, InviteTablePopup>(PopupLayer::TopStays);
  PopupKinds::add<ShowTableInviteNotify, InviteTableNotifyPopup>(PopupLayer::TopStays);
  PopupKinds::add<ShowTableInviteFailure, InviteTableFailurePopup>(PopupLayer::TopStays);
  features.controller<RateMeController>();
}

}  // namespace poker
