#pragma once

#include "poker/mobile/controls/pictures/CupImage.h"
#include "poker/mobile/controls/popups/BandPopup.h"
#include "ui/scene/Tweens.h"

namespace poker {

// How a tournament has ended for the player: a cup, before light when he has won, and what is said beside it.
class TournamentResultPopup : public BandPopup {
  RT_CLASS(TournamentResultPopup, BandPopup)
 public:
  void preRender(int time) override;
  using Resting = TournamentResultPopup;

 protected:
  static constexpr int32_t ALONE = 50;

  void assemble() override;
  void onAddToStage() override;
  static ui::Box beside(int32_t top);            // the cup: where a line begins
  void showCup(int32_t tournament, bool isWin);  // a `RoomPrototypeType`
  void placeWords(int32_t top);                  // dp; ALONE where no prize follows them
  void setPlace(const std::string& taken, const std::string& place);

  rt::Ref<ui::Label> stateTitle_, placeLabel_;

 private:
  rt::Ref<ui::Node> light_;
  rt::Ref<CupImage> cup_;
  ui::Tweens entrance_;
  bool hasEntered_ = false;
};

}  // namespace poker
