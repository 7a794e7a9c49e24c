#pragma once

#include "poker/mobile/controls/popups/MobilePopup.h"

namespace poker {

// Says that the player can't pay on this device. Any touch closes it.
class PaymentsUnavailablePopup : public MobilePopup {
  RT_CLASS(PaymentsUnavailablePopup, MobilePopup)
 public:
  bool closeOnTouch() const override { return true; }

 protected:
  void assemble() override;
  rt::Ref<ui::Button> createCloseButton() override { return nullptr; }
};

}  // namespace poker
