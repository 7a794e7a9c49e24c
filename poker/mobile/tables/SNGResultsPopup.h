#pragma once

#include "poker/mobile/controls/pictures/CupImage.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Tables.h"

namespace poker {

// How a sit-and-go ended, and the way to the next one. It outlives the table, so it looks for that when it is asked.
class SNGResultsPopup : public MobilePopup {
  RT_CLASS(SNGResultsPopup, MobilePopup)
 public:
  void init(const ShowSNGResult& record);

 protected:
  void assemble() override;

 private:
  void playAgain();
  void go(const rt::Ref<rt::Object>& target);

  rt::Ref<ui::Image> light_;
  rt::Ref<CupImage> cupImage_;
  rt::Ref<ui::Label> stateTitle_, placeLabel_, awardLabel_;
  rt::Ref<ui::Button> playButton_;
};

}  // namespace poker
