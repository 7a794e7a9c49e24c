#include "poker/mobile/shell/loading/AgeDeprecateScreen.h"

#include "core/l10n/L10N.h"
#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/LoaderText.h"

namespace poker {

void AgeDeprecateScreen::assemble() {
  BandScreen::assemble();
  const auto text = rt::make<LoaderText>(LoaderText::Look{.align = rt::TextAlign::Center});
  text->wrap(screenWidth());
  text->setText(core::L10N::make("mobile-apploader", "apploader.age.deprecate"));
  addRow({text}, 0);
}

}  // namespace poker
