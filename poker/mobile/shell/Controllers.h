#pragma once

#include "poker/mobile/AbstractController.h"

// What runs beside the lobby for as long as the client does. Each is an empty class until it is built.
namespace poker {

// Sends a player back to the lobby who has left the device alone.
class SleepController : public AbstractController {
  RT_CLASS(SleepController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Asks for a rating in the store.
class RateMeController : public AbstractController {
  RT_CLASS(RateMeController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Remembers which tables the player has chosen.
class SelectTableSettingsController : public AbstractController {
  RT_CLASS(SelectTableSettingsController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Rewarded videos.
class SupersonicController : public AbstractController {
  RT_CLASS(SupersonicController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// The scratch-card game.
class ScratchersController : public AbstractController {
  RT_CLASS(ScratchersController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Moves the lobby's light with the device.
class LightParallaxController : public AbstractController {
  RT_CLASS(LightParallaxController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Leads to where a link or a push points.
class DeepLinkingController : public AbstractController {
  RT_CLASS(DeepLinkingController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Reminds the player of bonuses while the client doesn't run.
class BonusNotificationController : public AbstractController {
  RT_CLASS(BonusNotificationController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Offers scratch cards by itself.
class ScratchersAutoShowController : public AbstractController {
  RT_CLASS(ScratchersAutoShowController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Counts frames for the funnel.
class MobileFunnelFPSController : public AbstractController {
  RT_CLASS(MobileFunnelFPSController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Shows a new player where to play.
class LobbyPlayController : public AbstractController {
  RT_CLASS(LobbyPlayController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

// Invites a guest to the messenger, in its edition.
class LumzoEngageController : public AbstractController {
  RT_CLASS(LumzoEngageController, AbstractController)
 public:
  using AbstractController::AbstractController;
};

}  // namespace poker
