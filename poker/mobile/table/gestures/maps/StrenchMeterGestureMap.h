#pragma once

#include "poker/mobile/table/gestures/maps/GestureMap.h"
#include "ui/controls/Button.h"

namespace poker {

// The lesson on the meter of the own hand. It leads to the settings, where the meter is switched on, and says
// `MapsNavigatorEvent::STRENCH_METER_PANEL_BUTTON` when the player goes there.
class StrenchMeterGestureMap : public GestureMap {
  RT_CLASS(StrenchMeterGestureMap, GestureMap)
 public:
  StrenchMeterGestureMap();

  void startPrevTransition() override;
  void transitionFunction(double position, const std::string& activeID) override;

 private:
  void assemble() override;
  void slide(double side, double middle) override;
  void openPanel();

  rt::Ref<ui::Image> gestureImage_;
  rt::Ref<ui::Button> panelButton_;  // over the real one, while the page rests
};

}  // namespace poker
