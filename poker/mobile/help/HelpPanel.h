#pragma once

#include "poker/mobile/LobbyScreen.h"

namespace poker {

// The lobby's help screen.
class HelpPanel : public LobbyScreen {
  RT_CLASS(HelpPanel, LobbyScreen)
 public:
  void moveTo(double position) override;

 protected:
  ui::Node* headerPanel() const override { return helpHeader_.get(); }

 private:
  void assemble() override;

  rt::Ref<ui::Header> helpHeader_;
  rt::Ref<ui::Group> content_;
};

}  // namespace poker
