#pragma once

#include "poker/mobile/LobbyScreen.h"
#include "ui/controls/Header.h"

namespace poker {

// A screen that the game doesn't have yet: its title, and the word that it comes.
class EmptyPanel : public LobbyScreen {
  RT_CLASS(EmptyPanel, LobbyScreen)
 public:
  EmptyPanel(std::string title, rt::Ref<ui::Node> leftDecoration, rt::Ref<ui::Node> rightDecoration)
      : title_(std::move(title)), left_(std::move(leftDecoration)), right_(std::move(rightDecoration)) {}

  void moveTo(double position) override;

 protected:
  ui::Node* headerPanel() const override { return titleBar_.get(); }

 private:
  void assemble() override;

  const std::string title_;
  rt::Ref<ui::Node> left_;
  rt::Ref<ui::Node> right_;
  rt::Ref<ui::Header> titleBar_;
  rt::Ref<ui::Group> content_;
};

}  // namespace poker
