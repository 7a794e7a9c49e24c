#pragma once

#include "poker/mobile/popups/CustomPopup.h"
#include "poker/mobile/show/Bank.h"

namespace poker {

// Says that the player can't pay on this device. Any touch closes it, and so does his return from the settings.
class PaymentsUnavailablePopup : public CustomPopup {
  RT_CLASS(PaymentsUnavailablePopup, CustomPopup)
 public:
  void init(const ShowPaymentsUnavailable&) {}
  bool closeOnTouch() const override { return true; }

 protected:
  void assemble() override;
  std::optional<CustomPopupSettings> settings() override;
};

}  // namespace poker
