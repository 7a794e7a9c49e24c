#include "poker/mobile/table/gestures/maps/StrenchMeterGestureMap.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/table/gestures/GameGestureMapsNavigator.h"
#include "poker/mobile/table/gestures/GameGesturesController.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "ui/core/dpi.h"

namespace poker {

using core::textKey;

namespace {

constexpr int32_t PICTURE_RIGHT = 13;

}  // namespace

StrenchMeterGestureMap::StrenchMeterGestureMap()
    : GestureMap({GameGesturesController::STRENCH_METER_GESTURE_MAP, textKey("ui.StrenchMeterGestureMap.title"),
                  textKey("ui.StrenchMeterGestureMap.text")}) {}

void StrenchMeterGestureMap::assemble() {
  GestureMap::assemble();
  add({
      ui<ui::Image>({.centerX = 0, .centerY = 4})
          .image(I::assets->icon_options_strMeter())
          .set(&ui::Image::setScale, 1.7),
      ui(gestureImage_, {.top = 46, .right = PICTURE_RIGHT}).image(I::assets->asset_coachStrMeter()),
      texts(),
      ui(panelButton_, {.top = 5, .right = 5})
          .look(ComponentNames::BUTTON_GAME_UI)
          .image(I::assets->icon_button_menu())
          .statName("strench_meter_settings")
          .click(this, &StrenchMeterGestureMap::openPanel),
  });
}

void StrenchMeterGestureMap::openPanel() {
  dispatch<MapsNavigatorEvent>(MapsNavigatorEvent::STRENCH_METER_PANEL_BUTTON, true);
}

void StrenchMeterGestureMap::startPrevTransition() {
  GestureMap::startPrevTransition();
  panelButton_->setIncludeAndVisible(false);
}

void StrenchMeterGestureMap::transitionFunction(double position, const std::string& activeID) {
  GestureMap::transitionFunction(position, activeID);
  if (position == 0 && activeID == id()) panelButton_->setIncludeAndVisible(true);
}

void StrenchMeterGestureMap::slide(double side, double /*middle*/) {
  gestureImage_->setRight(static_cast<int32_t>(side * width() + PICTURE_RIGHT * ui::dpi));
}

}  // namespace poker
