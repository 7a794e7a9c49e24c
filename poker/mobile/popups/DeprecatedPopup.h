#pragma once

#include "poker/mobile/popups/CustomPopup.h"

namespace poker {

// Tells the player that the game was updated and must be reloaded. The button restarts the client with the same login.
class DeprecatedPopup : public CustomPopup {
  RT_CLASS(DeprecatedPopup, CustomPopup)
 protected:
  void assemble() override;
  std::optional<CustomPopupSettings> settings() override;
};

}  // namespace poker
