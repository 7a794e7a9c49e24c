#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Gives respects to players.
class Respect : public CoreServiceComponent {
  RT_CLASS(Respect, CoreServiceComponent)
};

}  // namespace poker
