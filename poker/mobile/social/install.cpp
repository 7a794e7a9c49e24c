#include "core/l10n/Locale.h"
#include "poker/mobile/Features.h"
#include "poker/mobile/controls/screens/Decorations.h"
#include "poker/mobile/controls/screens/EmptyPanel.h"

namespace poker {

void installSocial(Features& features) {
  features.screens.social = [] {
    return rt::make<EmptyPanel>(core::getLocale("mainNavigator_friends"), rt::make<LeftDecorChips>(),
                                rt::make<RightDecorChips>());
  };
}

}  // namespace poker
