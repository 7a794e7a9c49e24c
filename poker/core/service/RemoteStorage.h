#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The player's small store on the game server.
class RemoteStorage : public CoreServiceComponent {
  RT_CLASS(RemoteStorage, CoreServiceComponent)
};

}  // namespace poker
