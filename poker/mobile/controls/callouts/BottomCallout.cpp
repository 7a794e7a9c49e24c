#include "poker/mobile/controls/callouts/BottomCallout.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/scene/VGroup.h"

namespace poker {

void BottomCallout::assemble() {
  Anchor::assemble();
  background_ = rt::make<ui::Scale3ImageHorTiled>(I::assets->panel_popupBasic());
  auto bubble = rt::make<ui::Group>();
  bubble->setBackgroundSkin(background_);
  bubble->setPaddingLeftDp(10);
  bubble->setPaddingRightDp(10);
  bubble->add({ui(label_, {.centerX = 0, .centerY = -1})});
  callout_ = rt::make<ui::VGroup>();
  add({
      ui(callout_, {.bottom = 20, .centerX = 0, .gap = -4, .align = ui::Align::Center})
          .add({bubble, ui<ui::Image>().image(I::assets->panel_popupBasic_anchorDown())}),
  });
}

}  // namespace poker
