#include "poker/mobile/controls/callouts/RightCallout.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/scene/HGroup.h"

namespace poker {

RightCallout::RightCallout() : RightCallout(I::assets->panel_popupBasic(), I::assets->panel_popupBasic_anchorSide()) {}

RightCallout_2::RightCallout_2()
    : RightCallout(I::assets->panel_popupGestureGray(), I::assets->panel_popupGestureGray_anchorSide()) {}

void RightCallout::assemble() {
  Anchor::assemble();
  auto bubble = rt::make<ui::Group>();
  bubble->setBackgroundSkin(rt::make<ui::Scale3ImageHorTiled>(bubble_));
  bubble->setPaddingLeftDp(8);
  bubble->setPaddingRightDp(10);
  bubble->add({ui(label_, {.centerX = 0, .centerY = -1})});
  add({
      ui<ui::HGroup>({.right = 24, .centerY = 0, .gap = -3, .valign = ui::Align::Middle})
          .add({bubble, ui<ui::Image>().image(arrow_)}),
  });
}

}  // namespace poker
