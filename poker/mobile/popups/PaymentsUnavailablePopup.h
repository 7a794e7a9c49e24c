#pragma once

#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Bank.h"

namespace poker {

// Says that the player can't pay on this device. Any touch closes it, and so does his return from the settings.
class PaymentsUnavailablePopup : public MobilePopup {
  RT_CLASS(PaymentsUnavailablePopup, MobilePopup)
 public:
  void init(const ShowPaymentsUnavailable&) {}
  bool closeOnTouch() const override { return true; }

 protected:
  void assemble() override;
  rt::Ref<ui::Button> createCloseButton() override { return nullptr; }
};

}  // namespace poker
