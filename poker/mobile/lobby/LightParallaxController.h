#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"

namespace poker {

class ApplicationSettings;
class LobbyBackground;

// Lets the lobby's light follow the tilt of the device, where the device is fast enough for that. It finds out once, by
// counting the frames of five seconds in an undisturbed lobby. The light goes while a popup lies over it.
class LightParallaxController : public AbstractController {
  RT_CLASS(LightParallaxController, AbstractController)
 public:
  using AbstractController::AbstractController;

  void construct() override;
  void destruct() override;

 private:
  static ApplicationSettings& settings();
  static LobbyBackground& background();
  void onPopups();
  void test();  // begins it anew where it may run, else ends it
  void onFrame();
  void giveUp();

  core::Bag bag_, test_;
  bool isUntested_ = false;
  bool isLit_ = true;
  int64_t testStart_ = 0;
  int32_t frames_ = 0;
};

}  // namespace poker
