#pragma once

#include "poker/mobile/popups/CustomPopup.h"

namespace poker {

// The same player has logged in elsewhere; here he can only begin anew.
class DuplicatePopup : public CustomPopup {
  RT_CLASS(DuplicatePopup, CustomPopup)
 protected:
  void assemble() override;
  std::optional<CustomPopupSettings> settings() override;
};

}  // namespace poker
