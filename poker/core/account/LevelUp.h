#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Tells of a new level.
class LevelUp : public CoreServiceComponent {
  RT_CLASS(LevelUp, CoreServiceComponent)
};

}  // namespace poker
