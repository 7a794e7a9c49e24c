#pragma once

#include "poker/mobile/controls/callouts/RightCallout.h"
#include "ui/controls/SliderThumb.h"

namespace poker {

// A thumb with the amount of a bet beside it, in the chips of the room that the player is in.
class RaiseVerticalThumb : public ui::SliderThumb {
  RT_CLASS(RaiseVerticalThumb, SliderThumb)
 public:
  void setValue(double value) override;
  // Whoever shows the thumb for another room says so; the amount is written anew.
  void setIsWKRoom(bool isWeekly);

 protected:
  void assemble() override;
  // Whoever takes the callout, or a gesture, has the thumb's middle under the finger.
  void updateMouseOffset() override;

 private:
  void showAmount();

  rt::Ref<RightCallout> callout_;
};

}  // namespace poker
