#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Enters and leaves shoot-out tournaments.
class ShootOut : public CoreServiceComponent {
  RT_CLASS(ShootOut, CoreServiceComponent)
};

}  // namespace poker
