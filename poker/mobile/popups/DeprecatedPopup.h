#pragma once

#include "poker/mobile/popups/CustomPopup.h"

namespace poker {

// The servers want a newer program: the client loads itself again, for the same player.
class DeprecatedPopup : public CustomPopup {
  RT_CLASS(DeprecatedPopup, CustomPopup)
 protected:
  void assemble() override;
  std::optional<CustomPopupSettings> settings() override;
};

}  // namespace poker
