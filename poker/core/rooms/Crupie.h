#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The croupier of a room.
class Crupie : public CoreServiceComponent {
  RT_CLASS(Crupie, CoreServiceComponent)
};

}  // namespace poker
