#pragma once

#include <string>

#include "poker/data/notification/SystemMessageNotificationData.h"
#include "ui/core/SubTexture.h"

// Notices and small questions.
namespace poker {

struct ShowRate {};
struct ShowDuplicate {};   // the same player has logged in elsewhere
struct ShowDeprecated {};  // the servers want a newer program
struct ShowAskChipsDisabled {};
struct ShowSystemMessage {
  rt::Ref<SystemMessageNotificationData> message;
};
struct ShowUpdateVersion {
  std::string text;  // what needs a newer program
};
struct ShowLumzoEngage {
  bool isWarning = false;  // he is about to leave the messenger's login
};

struct ShowMoneyReward {
  static constexpr const char* TYPE_RETURN_GIFT = "returnGift";
  static constexpr const char* TYPE_TOURNAMENT_VICTORY = "tournamentVictory";

  std::string type = TYPE_RETURN_GIFT;
  rt::Ref<ui::SubTexture> picture = nullptr;  // without one a chest, or a cup
  double chips = 30000;
  std::string text = {};  // without one, that it is good to see him again
};

}  // namespace poker
