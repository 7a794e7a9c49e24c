#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The leaderboards.
class Tops : public CoreServiceComponent {
  RT_CLASS(Tops, CoreServiceComponent)
};

}  // namespace poker
