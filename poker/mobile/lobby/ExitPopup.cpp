#include "poker/mobile/lobby/ExitPopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/ExitEvent.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/isLumzo.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/VGroup.h"

namespace poker {

void ExitPopup::assemble() {
  MobilePopup::assemble();
  setWidthDp(333);
  showDarkModal = true;
  setTitle(core::getLocale(isLumzo ? "popup.exit.title.lumzo" : "ui.ExitPopup.title"));
  add({
      ui<ui::VGroup>({.wide = 100, .gap = 10, .align = ui::Align::Center})
          .add({
              ui<HorizontalDiv>({.wide = 100}),
              ui<ui::Label>().font(Fonts::FONT_13).text("ui.ExitPopup.label"),
              ui<ui::HGroup>({.wide = 100, .gap = 8, .padding = 8})
                  .add({
                      ui<ui::Button>({.wide = 100})
                          .look(ComponentNames::BUTTON_GRAY_WIDE)
                          .text("popup.exit.exit")
                          .statName("exit")
                          .click(this, &ExitPopup::exit),
                      ui<ui::Button>({.width = 190})
                          .look(ComponentNames::BUTTON_BLUE_WIDE)
                          .text("popup.exit.cancel")
                          .statName("cancel")
                          .click(this, &ExitPopup::close),
                  }),
          }),
  });
}

void ExitPopup::exit() {
  dispatchEvent(*rt::make<ExitEvent>());
  close();
}

}  // namespace poker
