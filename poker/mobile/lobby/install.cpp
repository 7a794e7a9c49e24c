#include "poker/mobile/Features.h"
#include "poker/mobile/lobby/LightParallaxController.h"
#include "poker/mobile/lobby/LobbyPlayController.h"

namespace poker {

void installLobby(Features& features) {
  features.controller<LightParallaxController>();
  features.controller<LobbyPlayController>();
}

}  // namespace poker
