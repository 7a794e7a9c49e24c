#pragma once

#include "poker/mobile/LobbyScreen.h"
#include "poker/mobile/lobby/LobbyBackground.h"
#include "poker/mobile/lobby/header/ILobbyHeader.h"
#include "ui/controls/Button.h"
#include "ui/controls/List.h"
#include "ui/scene/ParallaxGroup.h"
#include "ui/scene/Scale9Image.h"
#include "ui/scene/VGroup.h"

namespace poker {

// The first screen: who the player is and what he owns above, the running promotions at the left, the ways to a table
// at the right. It moves nobody: it says a `LobbyEvent`, on the scene for "play now", and on itself for the others.
class LobbyPanel : public LobbyScreen {
  RT_CLASS(LobbyPanel, LobbyScreen)
 public:
  // The promotions that are shown, and all that run. Called once.
  void init(const rt::Ref<PokerUser>& player, const rt::Ref<ui::ListCollection>& shown,
            const rt::Ref<ui::ListCollection>& running);
  // Takes the header that a test on the players has chosen for this one. Called before the lobby is first seen.
  void checkABHeader();
  static inline bool isNewHeaderView = false;

  LobbyBackground* backgroundImage() const { return backgroundImage_.get(); }
  ui::Button* playButton() const { return playButton_.get(); }
  ui::VGroup* buttonsGroup() const { return buttonsGroup_.get(); }

  void moveTo(double position) override;

  // The large button for "play now", as it looks here.
  static rt::Ref<ui::Button> makePlayButton();

 protected:
  ui::Node* headerPanel() const override { return lobbyHeader_->panel(); }

 private:
  void assemble() override;
  void makeHeader();
  void showMoney();
  void showStocks();
  void countOffers();
  void openStock(ui::ListEvent& event);
  void playNow();
  void selectTable();
  void openTournaments();

  rt::Ref<PokerUser> player_;
  rt::Ref<ui::ListCollection> shown_;
  rt::Ref<ui::ListCollection> running_;
  ILobbyHeader* lobbyHeader_ = nullptr;  // the panel's `header`
  rt::Ref<ui::ParallaxGroup> background_;
  rt::Ref<LobbyBackground> backgroundImage_;
  rt::Ref<ui::List> stockList_;
  rt::Ref<ui::Scale9Image> playGlow_;
  rt::Ref<ui::VGroup> buttonsGroup_;
  rt::Ref<ui::Button> playButton_;
};

}  // namespace poker
