#include "core/l10n/Locale.h"
#include "poker/mobile/Features.h"
#include "poker/mobile/controls/screens/Decorations.h"
#include "poker/mobile/controls/screens/EmptyPanel.h"

namespace poker {

void installSettings(Features& features) {
  features.screens.settings = [] {
    return rt::make<EmptyPanel>(core::getLocale("mainNavigator_settings"), rt::make<LeftDecorChipsCards>(),
                                rt::make<RightDecorChipsCardsWithBlackChip>());
  };
}

}  // namespace poker
