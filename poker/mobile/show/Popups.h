#pragma once

#include <string>

#include "poker/data/notification/SystemMessageNotificationData.h"

// Notices and small questions.
namespace poker {

struct ShowRate {};
struct ShowDuplicate {};   // the same player has logged in elsewhere
struct ShowDeprecated {};  // the servers want a newer program
struct ShowSystemMessage {
  rt::Ref<SystemMessageNotificationData> message;
};
struct ShowUpdateVersion {
  std::string text;  // what needs a newer program
};
struct ShowLumzoEngage {
  bool isWarning = false;  // he is about to leave the messenger's login
};

}  // namespace poker
