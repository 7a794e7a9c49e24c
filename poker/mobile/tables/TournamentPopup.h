#pragma once

#include "poker/mobile/IStatPlace.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Tables.h"
#include "poker/mobile/tables/SNGPanel.h"

namespace poker {

// The lobby's way to tournaments.
class TournamentPopup : public MobilePopup, public IStatPlace {
  RT_CLASS(TournamentPopup, MobilePopup)
 public:
  void init(const ShowTournament&) { sngPanel_->setUp(); }
  void close() override;
  std::string statPlace() const override { return "select_tournament_sitngo"; }

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

 private:
  void receiveUpdates();

  rt::Ref<SNGPanel> sngPanel_;
  rt::Alarm updates_;
};

}  // namespace poker
