#include "poker/mobile/Features.h"
#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/minigame/ScratchersAutoShowController.h"
#include "poker/mobile/minigame/ScratchersController.h"
#include "poker/mobile/minigame/ScratchersGameTable.h"

namespace poker {

void installMiniGame(Features& features) {
  PopupKinds::add<ShowScratchers, ScratchersPopup>(PopupLayer::TopStays, WhenOpen::Keep);
  features.controller<ScratchersController>();
  features.controller<ScratchersAutoShowController>();
  features.tableComponent<ScratchersGameTable>();
}

}  // namespace poker
