#pragma once

#include <string>

#include "core/utils/Bag.h"
#include "device/attribution/AttributionSDK.h"
#include "poker/mobile/AbstractController.h"

namespace social {
class PaymentEvent;
}

namespace poker {

// Learns which campaign has brought the player to install the game, and tells the service that knows it whether he
// comes back, plays and buys. Its first half belongs to the whole run: a first login on iOS waits for the campaign.
class AppsFlyerStatisticsController : public AbstractController {
  RT_CLASS(AppsFlyerStatisticsController, AbstractController)
 public:
  using AbstractController::AbstractController;

  // ---- The run

  static constexpr const char* STORED_REFDATA = "appsFlyerStoredRefdata";

  static void init();
  static device::AttributionSDK* getInterface();  // dispatches "complete" when the wait has ended; null before `init`
  static bool isConversationLoaded();             // it has
  static std::string getStoredRefdata();          // for the game host; empty without a campaign
  static void tellPartner();                      // to the game host, if the campaign came late and somebody plays

  // ---- A client

  void construct() override;
  void destruct() override;

  void sendStart();
  void sendPurchase(const std::string& productID, double price);
  void updateGamesCount(int32_t more);

 private:
  void sendReferrer();
  void onPurchase(social::PaymentEvent& event);
  void onGameOpened();
  void onHandEnded() { updateGamesCount(1); }

  core::Bag bag_;
};

}  // namespace poker
