#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Invites friends into the game.
class Invite : public CoreServiceComponent {
  RT_CLASS(Invite, CoreServiceComponent)
};

}  // namespace poker
