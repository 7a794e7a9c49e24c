#pragma once

#include "poker/mobile/tables/WeekPanels.h"
#include "ui/controls/Button.h"

namespace poker {

// The weekly tournament: the player joins it, sees how he does, or hears that he is too late.
class TournamentPanel : public ui::Group {
  RT_CLASS(TournamentPanel, Group)
 public:
  void setUp();  // each time that the panel is shown
  void stop();

 protected:
  void assemble() override;

 private:
  void takeRoom();
  void enterRoom();
  void update();
  RoomPlayPriceVariant* price() const;  // that he has chosen, while he sees the list; or null
  void onRulesClick();
  void onPlayClick();
  void onBankClick() { enter_->list().openBank(); }

  rt::Ref<WeekRoomData> room_;  // null where there is no tournament
  rt::Ref<TournamentEnterPanel> enter_;
  rt::Ref<RegistrationLockedPanel> locked_;
  rt::Ref<TournamentStatsPanel> stats_;
  rt::Ref<ui::Label> closed_;
  rt::Ref<ui::Button> rulesButton_, playButton_, bankButton_;
  rt::Alarm entry_;
  core::Bag bag_;
  core::Bag ofRoom_;
};

}  // namespace poker
