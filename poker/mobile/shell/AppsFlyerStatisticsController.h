#pragma once

#include <string>

#include "poker/mobile/AbstractController.h"

namespace poker {

// Learns which campaign brought the player to install the game. Until it is built, there is none, and nobody waits.
class AppsFlyerStatisticsController : public AbstractController {
  RT_CLASS(AppsFlyerStatisticsController, AbstractController)
 public:
  static bool isConversationLoaded() { return true; }
  static std::string getStoredRefdata() { return {}; }
};

}  // namespace poker
