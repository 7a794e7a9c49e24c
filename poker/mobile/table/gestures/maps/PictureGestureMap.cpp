#include "poker/mobile/table/gestures/maps/PictureGestureMap.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "ui/core/dpi.h"

namespace poker {

using core::textKey;
using Gestures = GameGesturesController;

void PictureGestureMap::assemble() {
  const ui::Box middle{.centerX = picture_.centerX, .centerY = picture_.centerY};
  ui(contentShadow_, {.bottom = 0, .centerX = picture_.centerX})
      .image(I::assets->asset_coachRaise_bkg())
      .set(&ui::Image::setScale, 3.4);
  GestureMap::assemble();
  add({ui(gestureImage_, middle).image((I::assets->*picture_.texture)()), texts()});
}

void PictureGestureMap::slide(double /*side*/, double middle) {
  gestureImage_->setHorizontalCenter(static_cast<int32_t>(middle * width() + picture_.centerX * ui::dpi));
}

CheckGestureMap::CheckGestureMap()
    : PictureGestureMap(
          {Gestures::CALL_GESTURE_MAP, textKey("ui.CheckGestureMap.title"), textKey("ui.CheckGestureMap.text")},
          {&Assets::asset_coachCheck, 95, 62}) {}

JumpGestureMap::JumpGestureMap()
    : PictureGestureMap(
          {Gestures::JUMP_GESTURE_MAP, textKey("ui.JumpGestureMap.title"), textKey("ui.JumpGestureMap.text")},
          {&Assets::asset_coachJump, 0, 42}) {}

JumpBlindGestureMap::JumpBlindGestureMap()
    : PictureGestureMap({Gestures::JUMP_BLIND_GESTURE_MAP, textKey("ui.JumpBlindGestureMap.title"),
                         textKey("ui.JumpBlindGestureMap.text")},
                        {&Assets::asset_coachBlindJump, 54, 66}) {}

}  // namespace poker
