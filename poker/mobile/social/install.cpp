#include "poker/mobile/Features.h"
#include "poker/mobile/social/SocialPanel.h"

namespace poker {

void installSocial(Features& features) {
  features.screens.social = [] { return rt::make<SocialPanel>(); };
}

}  // namespace poker
