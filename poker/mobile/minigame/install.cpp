#include "poker/mobile/Features.h"
#include "poker/mobile/minigame/ScratchersAutoShowController.h"
#include "poker/mobile/minigame/ScratchersController.h"

namespace poker {

void installMiniGame(Features& features) {
  features.controller<ScratchersController>();
  features.controller<ScratchersAutoShowController>();
}

}  // namespace poker
