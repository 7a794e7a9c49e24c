#pragma once

#include "poker/mobile/controls/popups/MobilePopup.h"

namespace poker {

// Asks whether the player wants to leave the game.
class ExitPopup : public MobilePopup {
  RT_CLASS(ExitPopup, MobilePopup)
 private:
  void assemble() override;
  void exit();
};

}  // namespace poker
